import type { ComponentType } from "react";
import { pauseBeforeRestart } from "../../pauseBeforeRestart";
import { expoUpdatesModule, fetchedUpdateId, selectUpdate, isEmergencyLaunch } from "./expoUpdatesModule";
import { RollbackScreen } from "./RollbackScreen";
import { readTrials, writeTrials, type Trials } from "./trials";

let hasOldCopies = false;

/**
 * True if expo-updates may still have an update that an older APK downloaded, in part or whole. It can't start that
 * update, but would take it for a new download. It deletes it when the app is next opened.
 */
export const mustFetchLater = () => hasOldCopies;

/**
 * Loads the app. An app that can't open could never download a fix, so an update is on trial until it has proved
 * healthy: if the app ends in the foreground before that, the next start runs the earlier update. An update that fails
 * to load is rolled back at once.
 */
export function startApp(loadApp: () => ComponentType): ComponentType {
  if (fetchedUpdateId === null) {
    forgetLostUpdates();
    return loadApp();
  }
  try {
    if (mayStart(fetchedUpdateId)) return loadApp();
  } catch (error) {
    console.warn("SARVO_SCRIPTS_FAILED:", error);
  }
  const restart = rollBackFrom(fetchedUpdateId);
  return function Root() {
    return <RollbackScreen restart={restart} />;
  };
}

/** Throws if the start can't be stored. */
function mayStart(id: string): boolean {
  const trials = readTrials();
  if (trials.healthyId === id) return true;
  const trial = trials.trial?.id === id ? trials.trial : null;
  if (trial?.wasStarted) return false;
  const unopenedStarts = (trial?.unopenedStarts ?? 0) + 1;
  writeTrials({ ...trials, trial: { id, wasStarted: true, unopenedStarts } });
  selectUpdate(trials.healthyId ?? null);
  return true;
}

/**
 * Rolls back the running update if it is on trial, as its crash screen would stay until the agent closes the app.
 * Returns false if the agent has to do that.
 */
export async function rollBackIfOnTrial(): Promise<boolean> {
  const { trial } = readTrials();
  return !trial || trial.id !== fetchedUpdateId || rollBackFrom(trial.id);
}

/**
 * Returns whether the app restarts. It can't if expo-updates has deleted the earlier update and the APK's own bundle.
 * The latter is back when the app is next opened.
 */
async function rollBackFrom(id: string): Promise<boolean> {
  const { healthyId, rejected } = readTrials();
  const earlierId = healthyId === id ? undefined : healthyId;
  try {
    writeTrials({ healthyId: earlierId, rejected: [...rejected, id] });
  } catch (error) {
    console.warn("SARVO_SCRIPTS_NOT_REJECTED:", error);
  }
  // Called before any `await`: if a module fails to load after the start, React Native closes the app.
  const pausing = pauseStorage().catch(() => () => undefined);
  const restarts =
    (earlierId !== undefined && (await restartOn(earlierId, pausing))) || (await restartOn(null, pausing));
  if (!restarts) (await pausing)();
  return restarts;
}

/** Loads the storage only now, as the rollback must also work if that is what fails in the update. */
async function pauseStorage(): Promise<() => void> {
  const { storage } = await import("../../storage");
  return pauseBeforeRestart(storage);
}

async function restartOn(id: string | null, pausing: Promise<unknown>): Promise<boolean> {
  try {
    selectUpdate(id);
    await pausing;
    await expoUpdatesModule?.reloadAsync();
    return true;
  } catch {
    return false;
  }
}

/**
 * Corrects the stored state if the APK's own bundle runs instead of an update: a newer APK was installed, or
 * expo-updates couldn't run the selected update.
 */
function forgetLostUpdates(): void {
  const { healthyId, trial, rejected } = readTrials();
  if (!isEmergencyLaunch && !healthyId && !trial) return;
  hasOldCopies = true;
  const remaining: Trials =
    isEmergencyLaunch && trial ? { healthyId, rejected: [...rejected, trial.id] } : { rejected };
  try {
    selectUpdate(remaining.healthyId ?? null);
    writeTrials(remaining);
  } catch (error) {
    console.warn("SARVO_SCRIPTS_NOT_FORGOTTEN:", error);
  }
}
