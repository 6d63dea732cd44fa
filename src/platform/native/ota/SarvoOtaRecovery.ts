import { fetchedUpdateId, holdHeadersOf, isEmergencyLaunch } from "./engine";
import { readTrials, writeTrials } from "./trials";

/** Remembers which fetched scripts ran well; `startScripts` leads back from the others. */
export const SarvoOtaRecovery = {
  async getStateAsync() {
    const { healthyId, rejected } = readTrials();
    return {
      // The engine can't restart on others until the app is opened anew.
      embeddedOnly: isEmergencyLaunch,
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

  /** A start counts against the scripts only when it ends in front of the person: many look in for a few seconds. */
  async setInFrontAsync(isInFront: boolean) {
    const trials = readTrials();
    if (!trials.trial || trials.trial.id !== fetchedUpdateId) return;
    writeTrials({ ...trials, trial: { id: fetchedUpdateId, wasStarted: isInFront } });
  },

  /** From now on the next start, too, runs the update. */
  async stageActivationAsync(updateId: string) {
    writeTrials({ ...readTrials(), trial: { id: updateId, wasStarted: false } });
    holdHeadersOf(updateId);
  },
};
