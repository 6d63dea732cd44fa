/*
 * Fits the native updates module to the app's `UpdatesEngine`. Without that module, the engine is
 * null and the hook reports no progress. The wanted id must be set before `fetchUpdateAsync`,
 * which passes it on.
 */
import { expoUpdatesModule, isEmergencyLaunch } from "./native/ota/expoUpdatesModule";
import { fetchUpdate } from "./native/ota/fetchUpdate";
import type { UpdatesEngine, UpdatesEngineStatus, UseUpdatesEngine } from "./updatesEngineTypes";

let wantedId = "";

export const updatesEngine: UpdatesEngine | null = expoUpdatesModule && {
  isEnabled: expoUpdatesModule.isEnabled,
  updateId: expoUpdatesModule.updateId,
  runtimeVersion: expoUpdatesModule.runtimeVersion || null,
  manifest: expoUpdatesModule.manifest as UpdatesEngineStatus["manifest"],
  isEmbeddedLaunch: expoUpdatesModule.isEmbeddedLaunch || isEmergencyLaunch || !expoUpdatesModule.isEnabled,
  // The value is noted whatever the name, and before the native call, so it stays even if that
  // call fails.
  async setExtraParamAsync(name, value) {
    wantedId = value;
    await expoUpdatesModule?.setExtraParamAsync(name, value);
  },
  fetchUpdateAsync: () => fetchUpdate(wantedId),
  reloadAsync: async () => expoUpdatesModule?.reloadAsync(),
};

/**
 * One shared object, so that every render gets the same reference.
 */
const NO_PROGRESS = Object.freeze({});

/** Chosen once, so that a component calls the same hook in every render. */
export const useUpdatesEngine: UseUpdatesEngine = expoUpdatesModule
  ? expoUpdatesModule.useUpdates
  : () => NO_PROGRESS;
