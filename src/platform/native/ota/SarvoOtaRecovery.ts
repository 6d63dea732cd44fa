import { fetchedUpdateId, selectUpdate, isEmergencyLaunch } from "./expoUpdatesModule";
import { readTrials, writeTrials } from "./trials";

/** How often an agent may close the app while an update starts, before the update counts as one that hangs. */
const TOLERATED_CLOSINGS = 2;

/** Stores which downloaded update has proved healthy. `startApp` rolls back the others. */
export const SarvoOtaRecovery = {
  async getStateAsync() {
    const { healthyId, rejected } = readTrials();
    return {
      // After such a start, expo-updates can't restart on an update until the app was closed and opened again.
      embeddedOnly: isEmergencyLaunch,
      pending: fetchedUpdateId !== null && fetchedUpdateId !== healthyId,
      rejected: JSON.stringify(rejected),
    };
  },

  async markHealthyAsync(updateId: string) {
    const { trial, rejected } = readTrials();
    if (updateId !== fetchedUpdateId || trial?.id !== updateId) return;
    writeTrials({ healthyId: updateId, rejected });
    selectUpdate(updateId);
  },

  /**
   * If the app ends in the background, the next start runs the update again, as many agents open the app for a few
   * seconds only. `hasOpened` is false while the app is still starting.
   */
  async setInFrontAsync(isInFront: boolean, hasOpened: boolean) {
    const trials = readTrials();
    const { trial, healthyId } = trials;
    if (!trial || trial.id !== fetchedUpdateId) return;
    const unopenedStarts = hasOpened ? 0 : trial.unopenedStarts;
    const runsAgain = !isInFront && unopenedStarts <= TOLERATED_CLOSINGS;
    writeTrials({ ...trials, trial: { id: trial.id, wasStarted: !runsAgain, unopenedStarts } });
    selectUpdate(runsAgain ? trial.id : (healthyId ?? null));
  },

  /** From now on, a restart and the next start run the update. */
  async stageActivationAsync(updateId: string) {
    writeTrials({ ...readTrials(), trial: { id: updateId, wasStarted: false, unopenedStarts: 0 } });
    selectUpdate(updateId);
  },
};
