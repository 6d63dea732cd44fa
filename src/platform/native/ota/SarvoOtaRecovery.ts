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
    const { trial, rejected } = readTrials();
    if (updateId !== fetchedUpdateId || trial?.id !== updateId) return;
    writeTrials({ healthyId: updateId, rejected });
    holdHeadersOf(updateId);
  },

  /** The trial goes on at the next start when the app ends out of sight: many look in for a few seconds. */
  async setInFrontAsync(isInFront: boolean) {
    const trials = readTrials();
    if (!trials.trial || trials.trial.id !== fetchedUpdateId) return;
    writeTrials({ ...trials, trial: { id: fetchedUpdateId, wasStarted: isInFront } });
    holdHeadersOf(isInFront ? (trials.healthyId ?? null) : fetchedUpdateId);
  },

  /** From now on the next start, too, runs the update. */
  async stageActivationAsync(updateId: string) {
    writeTrials({ ...readTrials(), trial: { id: updateId, wasStarted: false } });
    holdHeadersOf(updateId);
  },
};
