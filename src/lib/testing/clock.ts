const RUNNING = ["setTimeout", "setInterval", "setImmediate", "nextTick", "queueMicrotask"] as const;

/** Moves the clock ahead. Timers run as usual. `jest.useRealTimers` brings the real time back. */
export function moveClock(aheadMs: number): void {
  jest.useFakeTimers({ now: Date.now() + aheadMs, doNotFake: [...RUNNING] });
}

const realTimer = setTimeout;

/** Makes new timers run `times` times as fast, until the mock is restored. */
export function speedUpTimers(times: number): jest.SpyInstance {
  const speed = jest.spyOn(globalThis, "setTimeout");
  return speed.mockImplementation((task, time = 0) => realTimer(task, time / times));
}
