import { asRecord } from "../../../lib/values";
import { onAppStateChange } from "../../../platform/appState";
import { getNativeModule } from "../../../platform/nativeModules";
import { storage } from "../../../platform/storage";
import { updatesEngine, useUpdatesEngine } from "../../../platform/updatesEngine";
import type { UpdatesEngine, UpdatesEngineStatus } from "../../../platform/updatesEngineTypes";
import { fetchWithTimeout } from "../../../services/requests/fetchWithTimeout";
import { OTA_CONTRACT, type OtaContract } from "./contract";
import { createOtaController } from "./otaController";
import type { OtaRecovery } from "./otaControllerTypes";
import { otaLog } from "./otaLog";
import { hasOpened, hasStartupFailed } from "./startupFailure";

/*
 * Connects the controller of updates to expo-updates, the recovery module and the content server. Everything here is
 * looked up once, when the bundle is loaded.
 */

const POINTER_TIMEOUT_MS = 12_000;
const ACCEPTANCE_TTL_MS = 5000;

const NO_ENGINE: UpdatesEngineStatus = Object.freeze({
  isEnabled: false,
  updateId: null,
  runtimeVersion: null,
  manifest: null,
  isEmbeddedLaunch: true,
});

export const otaUpdates: UpdatesEngineStatus & Partial<UpdatesEngine> = updatesEngine ?? NO_ENGINE;
export const useOtaUpdates = useUpdatesEngine;
export const otaRecovery: OtaRecovery | null = getNativeModule("SarvoOtaRecovery");

/** The publisher sets this metadata to try an update on a phone before it is published for all. */
const metadata = asRecord(otaUpdates.manifest?.metadata);
const isAcceptanceRun = metadata.svAcceptance === "true";
export const isUnhealthyStartupWanted =
  isAcceptanceRun && String(metadata.svAcceptanceScenario ?? "") === "unhealthy-startup";

const contract: OtaContract = isAcceptanceRun
  ? { ...OTA_CONTRACT, localTtlMs: ACCEPTANCE_TTL_MS }
  : OTA_CONTRACT;

/** The published pointer, or null if there is none. */
export function fetchPointer({ force }: { force: boolean }): Promise<unknown> {
  const { publicBaseUrl, prefix, channel } = contract;
  const query = isAcceptanceRun || force ? `?sv-check=${Date.now()}` : "";
  const address = [publicBaseUrl, prefix, otaUpdates.runtimeVersion, channel, "pointer.json"].join("/");
  return fetchWithTimeout(address + query, {}, POINTER_TIMEOUT_MS, (reply) => {
    if (reply.status === 404) return null;
    if (!reply.ok) throw new Error("ota_pointer_unavailable");
    return reply.json() as Promise<unknown>;
  });
}

export const otaController = createOtaController({
  contract,
  engine: otaUpdates,
  recovery: otaRecovery,
  storage,
  fetchPointer,
  log: otaLog,
});

/** Marks the running update as healthy, so that the next start runs it, too. */
export async function confirmOtaHealth(): Promise<void> {
  const { isEnabled, updateId, runtimeVersion, isEmbeddedLaunch } = otaUpdates;
  if (hasStartupFailed() || !isEnabled || !updateId || !otaRecovery) return;
  await otaRecovery.markHealthyAsync(updateId);
  const launch = { updateId, runtimeVersion, source: isEmbeddedLaunch ? "embedded" : "r2" };
  if (!isEmbeddedLaunch) otaLog("applied", launch);
  otaLog("healthy", launch);
}

// Registered at once: a new update takes seconds to show anything, and many agents switch to another app meanwhile.
onAppStateChange((state) => noteOtaPresence(state === "active"));

/** Closing the app soon after its start doesn't count against the running update, unless that had failed by then. */
export function noteOtaPresence(isInFront: boolean): void {
  if (!isInFront && hasStartupFailed()) return;
  otaRecovery
    ?.setInFrontAsync?.(isInFront, hasOpened())
    .catch(() => otaLog("failure", { reason: "presence_not_noted" }));
}
