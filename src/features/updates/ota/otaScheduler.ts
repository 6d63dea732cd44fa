/*
 * Turns the start, a health timer, a due timer and the app's state changes into calls of one
 * controller. Checks pass through the inner check, which drops them when stopped or in the
 * background and afterwards sets the due timer from the controller's nextCheckAt. A return to a
 * deferred update restarts instead of checking.
 */
import type { OtaController } from "./otaController";
import type { OtaLog } from "./otaLog";

const HEALTH_DELAY_MS = 10_000;
const MIN_WAIT_MS = 1000;

type Timer = ReturnType<typeof setTimeout>;

export interface CheckedController extends Pick<OtaController, "snapshot" | "apply"> {
  check: (trigger: string) => Promise<unknown>;
}

interface SchedulerOptions {
  controller: CheckedController;
  confirmHealth: () => Promise<void>;
  /**
   * Also gets the error if the check right after the confirmation rejects.
   */
  onHealthFailure: (error: unknown) => void;
  /** Whether the app is in the foreground now. */
  isActive: () => boolean;
  /** Whether a restart now wouldn't interrupt the user. */
  mayRestart?: () => boolean;
  log?: OtaLog;
  now?: () => number;
  setTimer?: (task: () => void, delayMs: number) => Timer;
  clearTimer?: (timer: Timer | undefined) => void;
}

/** Checks at the start, once the update has proved healthy, whenever a check is due, and on every return to the app. */
export function startOtaChecks(options: SchedulerOptions) {
  const { controller, confirmHealth, onHealthFailure, isActive, mayRestart = () => true } = options;
  const { log = () => undefined, now = Date.now } = options;
  const { setTimer = setTimeout, clearTimer = clearTimeout } = options;

  let isStopped = false;
  let wasActive = isActive();
  let dueTimer: Timer | undefined;

  async function check(trigger: string): Promise<void> {
    if (isStopped) return;
    if (!isActive()) {
      log("check_skipped", { reason: "app_inactive", trigger });
      return;
    }
    clearTimer(dueTimer);
    await controller.check(trigger);
    waitForNextCheck();
  }

  function waitForNextCheck() {
    // Another check may have set a timer while this one was awaited; clearing it keeps a single
    // one.
    clearTimer(dueTimer);
    const { nextCheckAt } = controller.snapshot();
    // Null and 0 both mean that no timed check is wanted.
    if (isStopped || !isActive() || !Number(nextCheckAt)) return;
    // A time that is past or 200 ms away still waits 1000 ms, so an overdue nextCheckAt can't
    // cause a tight loop.
    const delay = Math.max(MIN_WAIT_MS, Number(nextCheckAt) - now());
    dueTimer = setTimer(() => void check("scheduled"), delay);
  }

  async function confirmAndCheck(): Promise<void> {
    // Runs in the background too; a rejection skips the check below.
    await confirmHealth();
    await check("health-confirmed");
  }

  log("scheduler_started");
  void check("startup");
  const healthTimer = setTimer(() => void confirmAndCheck().catch(onHealthFailure), HEALTH_DELAY_MS);

  return {
    onAppStateChange(state: string): void {
      if (isStopped) return;
      // Must be worked out before wasActive is overwritten. A repeated "active" is no return and
      // just checks.
      const isReturn = !wasActive && state === "active";
      wasActive = state === "active";
      if (!wasActive) {
        clearTimer(dueTimer);
      } else if (isReturn && controller.snapshot().status === "deferred" && mayRestart()) {
        clearTimer(dueTimer);
        void controller.apply({ automatic: true });
      } else {
        void check("foreground");
      }
    },

    stop(): void {
      isStopped = true;
      clearTimer(dueTimer);
      clearTimer(healthTimer);
      log("scheduler_stopped");
    },
  };
}
