/*
 * Plays an update of the app in the browser, as the sandbox's settings direct.
 * `setExtraParamAsync` notes the wanted id, `fetchUpdateAsync` counts up the progress and then
 * holds an id, and `reloadAsync` runs the held one, so the calls belong in this order. Components
 * follow the progress through the `download` store.
 */
import { useSyncExternalStore } from "react";
import { createStore } from "../lib/store";
import { buildSettings } from "./buildSettings";
import type { UpdatesEngine, UseUpdatesEngine } from "./updatesEngineTypes";
import { EMBEDDED_UPDATE_ID, runningUpdateId, runUpdate } from "./web/runningUpdate";
import { sandboxSettings } from "./web/sandboxControls";

const { runtimeVersion } = buildSettings;
const updateId = runningUpdateId();

let wantedId = "";
let heldId = "";
const download = createStore<{ downloadProgress?: number }>({});

/** Stand-in for expo-updates: it "downloads" the selected update and "runs" it after a reload. */
const standIn: UpdatesEngine = {
  isEnabled: true,
  updateId,
  runtimeVersion,
  manifest: { id: updateId, runtimeVersion },
  isEmbeddedLaunch: updateId === EMBEDDED_UPDATE_ID,

  async setExtraParamAsync(_name, value) {
    wantedId = value;
  },

  async fetchUpdateAsync() {
    const { otaUpdate } = sandboxSettings();
    if (otaUpdate === "nothing-new") return { isNew: false };
    // The loop also counts step 0: 7 waits of 250 ms take about 1.75 seconds, and the slow 61
    // about 15.
    const steps = otaUpdate === "slow" ? 60 : 6;
    for (let step = 0; step <= steps; step += 1) {
      download.update({ downloadProgress: step / steps });
      await new Promise((resolve) => setTimeout(resolve, 250));
    }
    download.update({ downloadProgress: undefined });
    // With "other-update", the caller gets an id that it may not have asked for.
    heldId = otaUpdate === "other-update" ? EMBEDDED_UPDATE_ID : wantedId;
    return { isNew: true, manifest: { id: heldId, runtimeVersion } };
  },

  async reloadAsync() {
    if (sandboxSettings().otaUpdate === "restart-fails") throw new Error("ERR_UPDATES_RELOAD");
    runUpdate(heldId);
  },
};

/**
 * Read once at loading, unlike `otaUpdate`, which is read at each call.
 */
export const updatesEngine: UpdatesEngine | null = sandboxSettings().missingModules.includes("ExpoUpdates")
  ? null
  : standIn;

export const useUpdatesEngine: UseUpdatesEngine = () =>
  useSyncExternalStore(download.subscribe, download.snapshot);
