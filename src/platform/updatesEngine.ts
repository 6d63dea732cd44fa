import { engine, isEmergencyLaunch } from "./native/ota/engine";
import { fetchUpdate } from "./native/ota/fetchUpdate";
import type { UpdatesEngine, UpdatesEngineStatus, UseUpdatesEngine } from "./updatesEngineTypes";

let wantedId = "";

export const updatesEngine: UpdatesEngine | null = engine && {
  isEnabled: engine.isEnabled,
  updateId: engine.updateId,
  runtimeVersion: engine.runtimeVersion || null,
  manifest: engine.manifest as UpdatesEngineStatus["manifest"],
  isEmbeddedLaunch: engine.isEmbeddedLaunch || isEmergencyLaunch || !engine.isEnabled,
  async setExtraParamAsync(name, value) {
    wantedId = value;
    await engine?.setExtraParamAsync(name, value);
  },
  fetchUpdateAsync: () => fetchUpdate(wantedId),
  reloadAsync: async () => engine?.reloadAsync(),
};

const NO_PROGRESS = Object.freeze({});

/** Chosen once, so that a component calls the same hook in every render. */
export const useUpdatesEngine: UseUpdatesEngine = engine ? engine.useUpdates : () => NO_PROGRESS;
