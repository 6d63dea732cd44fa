/**
 * One check at a time: who asks while it runs gets its outcome. Only who insists on a check, and got the outcome of one
 * that was skipped because none was due, has it repeated.
 */
export function createCheckFlight<Outcome>(wasSkipped: (outcome: Outcome) => boolean) {
  let running: Promise<Outcome> | null = null;

  return async function check(isForced: boolean, run: () => Promise<Outcome>): Promise<Outcome> {
    if (running) {
      const outcome = await running;
      return isForced && wasSkipped(outcome) ? check(isForced, run) : outcome;
    }
    running = run().finally(() => {
      running = null;
    });
    return running;
  };
}
