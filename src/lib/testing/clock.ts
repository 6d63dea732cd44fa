const RUNNING = ["setTimeout", "setInterval", "setImmediate", "nextTick", "queueMicrotask"] as const;

/** The phone's clock says another time from now on; timers run as ever. `jest.useRealTimers` puts it right. */
export function moveClock(aheadMs: number): void {
  jest.useFakeTimers({ now: Date.now() + aheadMs, doNotFake: [...RUNNING] });
}

const realTimer = setTimeout;

/** Lets new timers run so many times as fast, until the mock is restored. */
export function hurryTimers(times: number): jest.SpyInstance {
  const speed = jest.spyOn(globalThis, "setTimeout");
  return speed.mockImplementation((task, time = 0) => realTimer(task, time / times));
}
