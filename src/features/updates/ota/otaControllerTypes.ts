import type { KeyValueStore } from "../../../platform/storageTypes";
import type { UpdatesEngine, UpdatesEngineStatus } from "../../../platform/updatesEngineTypes";
import type { OtaContract } from "./contract";
import type { OtaLog } from "./otaLog";
import type { OtaPointer } from "./pointer";

/** What the recovery module has stored about the updates that were started. */
export interface OtaRecoveryState {
  /** Only the APK's own bundle may run now. */
  embeddedOnly?: boolean;
  /** The running update has not yet been confirmed healthy. */
  pending?: boolean;
  /** A JSON list of the updates that must not be installed again. */
  rejected?: string;
}

export interface OtaRecovery {
  getStateAsync(): Promise<OtaRecoveryState>;
  markHealthyAsync(updateId: string): Promise<unknown>;
  stageActivationAsync(updateId: string): Promise<unknown>;
  /** Called until the update is marked healthy. `hasOpened` is false while the app is still starting. */
  setInFrontAsync?(isInFront: boolean, hasOpened: boolean): Promise<unknown>;
}

export interface OtaControllerSnapshot {
  status: "idle" | "downloading" | "ready" | "deferred" | "applying" | "apk-required";
  /** The pointer of the update that is being downloaded or ready. */
  pointer: OtaPointer | null;
  /** A text for the user if the app couldn't restart, else empty. */
  message: string;
  /** Epoch ms; null while no timed check is wanted. */
  nextCheckAt: number | null;
  lastAttempt: number | null;
  /** Code of the last skip, refusal or failure. */
  lastReason: string;
  phase: string;
  failures: number;
}

export interface OtaCheckResult {
  status: "unavailable" | "available" | "blocked" | "skipped" | "none" | "error";
  reason?: string;
}

export type OtaCheckRequest = string | { trigger?: string; force?: boolean };

export interface OtaControllerOptions {
  contract: OtaContract;
  engine: UpdatesEngineStatus & Partial<UpdatesEngine>;
  recovery: Pick<OtaRecovery, "getStateAsync" | "stageActivationAsync"> | null;
  storage: Pick<KeyValueStore, "getItem" | "setItem" | "pause">;
  fetchPointer: (request: { force: boolean }) => Promise<unknown>;
  log: OtaLog;
  now?: () => number;
  readTimeoutMs?: number;
}
