/**
 * Runs one check at a time. Callers that ask meanwhile get its outcome. If it was skipped because no check was due, it
 * is repeated for callers that force one.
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
