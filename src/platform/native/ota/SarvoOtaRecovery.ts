import { fetchedUpdateId, holdHeadersOf } from "./engine";
import { hasLostScripts } from "./startScripts";
import { readTrials, writeTrials } from "./trials";

/** Remembers which fetched scripts ran well; `startScripts` leads back from the others. */
export const SarvoOtaRecovery = {
  async getStateAsync() {
    const { healthyId, rejected } = readTrials();
    return {
      embeddedOnly: hasLostScripts(),
      pending: fetchedUpdateId !== null && fetchedUpdateId !== healthyId,
      rejected: JSON.stringify(rejected),
    };
  },

  async markHealthyAsync(updateId: string) {
    // The package's own scripts need no proof.
    if (updateId !== fetchedUpdateId) return;
    const trials = readTrials();
    const trial = trials.trial?.id === updateId ? undefined : trials.trial;
    writeTrials({ ...trials, healthyId: updateId, trial });
  },

  /** From now on the next start, too, runs the update. */
  async stageActivationAsync(updateId: string) {
    writeTrials({ ...readTrials(), trial: { id: updateId, wasStarted: false } });
    holdHeadersOf(updateId);
  },
};
