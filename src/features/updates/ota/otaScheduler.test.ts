/*
 * Runs startOtaChecks on fake timers against a mocked controller. The tests change the plain
 * objects app and state, which the scheduler reads anew through its callbacks, and then look at
 * which triggers reached check and whether apply was called.
 */
import { startOtaChecks } from "./otaScheduler";

beforeEach(() => jest.useFakeTimers({ now: 1_800_000_000_000 }));
afterEach(() => jest.useRealTimers());

function start(snapshot: object = {}) {
  const app = { isActive: true, mayRestart: true };
  const state = { status: "idle", nextCheckAt: null as number | null, ...snapshot };
  const check = jest.fn(async (_trigger: string) => ({ status: "none" as const }));
  const apply = jest.fn(async () => true);
  const confirmHealth = jest.fn(async () => undefined);
  const onHealthFailure = jest.fn();
  const scheduler = startOtaChecks({
    controller: { check, apply, snapshot: () => state } as unknown as Parameters<
      typeof startOtaChecks
    >[0]["controller"],
    confirmHealth,
    onHealthFailure,
    isActive: () => app.isActive,
    mayRestart: () => app.mayRestart,
  });
  const triggers = () => check.mock.calls.map(([trigger]) => trigger);
  // Sets isActive before reporting the change, since the scheduler asks isActive again inside its
  // own check.
  const move = (next: string) => {
    app.isActive = next === "active";
    scheduler.onAppStateChange(next);
  };
  return { app, state, scheduler, apply, confirmHealth, onHealthFailure, triggers, move };
}

it("checks at the start, after the health confirmation, when due and on every return", async () => {
  const { state, triggers, move, scheduler } = start();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(triggers()).toEqual(["startup", "health-confirmed"]);

  // The return makes a foreground check, which then sets a timer for the 60 seconds left.
  // Afterwards the time is past and the minimum wait of one second applies, so slice looks at just
  // these two triggers.
  state.nextCheckAt = Date.now() + 60_000;
  move("background");
  move("active");
  await jest.advanceTimersByTimeAsync(60_000);
  expect(triggers().slice(2, 4)).toEqual(["foreground", "scheduled"]);

  scheduler.stop();
  const before = triggers().length;
  // nextCheckAt is long past here, so a timer that survived stop would show up as a further check.
  await jest.advanceTimersByTimeAsync(600_000);
  move("active");
  expect(triggers()).toHaveLength(before);
});

it("confirms health also in the background, and checks nothing after a failed confirmation", async () => {
  const { app, confirmHealth, onHealthFailure, triggers } = start();
  // The startup check has already run inside start, while the app was active.
  app.isActive = false;
  confirmHealth.mockRejectedValueOnce(new Error("recovery"));
  await jest.advanceTimersByTimeAsync(10_000);
  expect(onHealthFailure).toHaveBeenCalledTimes(1);
  expect(triggers()).toEqual(["startup"]);
});

it("restarts on a deferred update at the next return that doesn't interrupt the user", () => {
  const { app, apply, move } = start({ status: "deferred" });
  app.mayRestart = false;
  move("background");
  move("active");
  expect(apply).not.toHaveBeenCalled();

  app.mayRestart = true;
  // The app was active already, so this is no return and leads to a foreground check. It takes the
  // trip through the background to restart.
  move("active");
  expect(apply).not.toHaveBeenCalled();
  move("background");
  move("active");
  expect(apply).toHaveBeenCalledWith({ automatic: true });
});
