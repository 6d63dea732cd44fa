import { requireOptionalNativeModule } from "expo";
import type * as ExpoUpdates from "expo-updates";
import type { UpdatesEngine, UpdatesEngineStatus, UseUpdatesEngine } from "./updatesEngineTypes";

/** A plain import would stop a build that lacks the engine before any screen could say so. */
const engine: typeof ExpoUpdates | null = requireOptionalNativeModule("ExpoUpdates")
  ? // eslint-disable-next-line @typescript-eslint/no-require-imports
    require("expo-updates")
  : null;

export const updatesEngine: UpdatesEngine | null = engine && {
  isEnabled: engine.isEnabled,
  updateId: engine.updateId,
  runtimeVersion: engine.runtimeVersion || null,
  manifest: engine.manifest as UpdatesEngineStatus["manifest"],
  isEmbeddedLaunch: engine.isEmbeddedLaunch || engine.isEmergencyLaunch || !engine.isEnabled,
  setExtraParamAsync: engine.setExtraParamAsync,
  fetchUpdateAsync: async () => {
    const { isNew, manifest } = await engine.fetchUpdateAsync();
    return { isNew, manifest: (manifest as UpdatesEngineStatus["manifest"]) ?? undefined };
  },
  reloadAsync: () => engine.reloadAsync(),
};

const NO_PROGRESS = Object.freeze({});

/** Chosen once, so that a component calls the same hook at every drawing. */
export const useUpdatesEngine: UseUpdatesEngine = engine ? engine.useUpdates : () => NO_PROGRESS;
