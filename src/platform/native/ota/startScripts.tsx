import type { ComponentType } from "react";
import { engine, fetchedUpdateId, selectUpdate, isEmergencyLaunch } from "./engine";
import { RollbackScreen } from "./RollbackScreen";
import { readTrials, writeTrials, type Trials } from "./trials";

let hasOldCopies = false;

/**
 * Whether the engine still has what an older package fetched, in part or whole, and could never start. It clears that away
 * when the app is next opened, and would take it for a new download until then.
 */
export const mustFetchLater = () => hasOldCopies;

/**
 * Loads the app. Who can't open it could never fetch better scripts, so fetched ones are on trial until they have proved
 * healthy: should the app end before, the next start has the earlier scripts. Those that fail to load are left at once.
 */
export function startScripts(loadApp: () => ComponentType): ComponentType {
  if (fetchedUpdateId === null) {
    forgetLostScripts();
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

/** Throws when the start can't be noted. */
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
 * Restarts on the earlier scripts when these are on trial: their crash screen would stay until somebody ends the app.
 * False where only that helps.
 */
export async function leaveScriptsOnTrial(): Promise<boolean> {
  const { trial } = readTrials();
  return !trial || trial.id !== fetchedUpdateId || rollBackFrom(trial.id);
}

/** Tells whether the app restarts. The engine may have cleared earlier scripts away; the package's are back at the next start. */
async function rollBackFrom(id: string): Promise<boolean> {
  const { healthyId, rejected } = readTrials();
  const earlierId = healthyId === id ? undefined : healthyId;
  try {
    writeTrials({ healthyId: earlierId, rejected: [...rejected, id] });
  } catch (error) {
    console.warn("SARVO_SCRIPTS_NOT_REJECTED:", error);
  }
  return (earlierId !== undefined && (await restartOn(earlierId))) || restartOn(null);
}

async function restartOn(id: string | null): Promise<boolean> {
  try {
    selectUpdate(id);
    await engine?.reloadAsync();
    return true;
  } catch {
    return false;
  }
}

/** The package's own scripts run: a newer package came, or the engine could not run what was chosen. */
function forgetLostScripts(): void {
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
