/*
 * Takes one update from the check through the download to the restart, with the progress in a
 * store that the screens can subscribe to. A check asks the recovery module, reads the stored
 * retry record, fetches and validates the pointer, and has the engine download; each step can end
 * it early. The record carries the last attempt, the failures and the accepted generation over to
 * the next run of the app. Once an update is ready, later and apply decide when it starts, and
 * further checks leave it alone.
 */
import { createStore } from "../../../lib/store";
import { waitAtMost } from "../../../lib/waitAtMost";
import type { KeyValueStore } from "../../../platform/storageTypes";
import type { UpdatesEngine, UpdatesEngineStatus } from "../../../platform/updatesEngineTypes";
import { afterWork, isWorkUnderWay } from "../../../services/workUnderWay";
import { createCheckFlight } from "../checkFlight";
import {
  checkDueAt,
  readRetryRecord,
  retryDelay,
  storedFailures,
  storedGeneration,
  type OtaRetryRecord,
} from "./checkTimes";
import type { OtaContract } from "./contract";
import type { OtaLog } from "./otaLog";
import { validatePointer, type OtaPointer } from "./pointer";

/** What the phone's recovery module knows of the updates that were started. */
export interface OtaRecoveryState {
  /** Only the scripts of the package may run now. */
  embeddedOnly?: boolean;
  /** The running update has not yet been confirmed healthy. */
  pending?: boolean;
  /** A JSON list of the updates that must not be taken again. */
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
  /** Of the update being downloaded or held. */
  pointer: OtaPointer | null;
  /** For the user; only a failed restart has one. */
  message: string;
  /** Epoch ms; null while no timed check is wanted. */
  nextCheckAt: number | null;
  /**
   * Epoch ms; null until a check has got as far as the stored times.
   */
  lastAttempt: number | null;
  /** Code of the last skip, refusal or failure. */
  lastReason: string;
  /**
   * The step that the last check reached; a failure is logged with it.
   */
  phase: string;
  /**
   * Failed checks in a row; a completed check sets it back to 0.
   */
  failures: number;
}

export interface OtaCheckResult {
  /**
   * "skipped" means that no check is due yet. "blocked" means that something stands in the way:
   * the recovery state, a refused update or the need for a new package.
   */
  status: "unavailable" | "available" | "blocked" | "skipped" | "none" | "error";
  reason?: string;
}

/**
 * A plain string is the trigger of a check that isn't forced.
 */
export type OtaCheckRequest = string | { trigger?: string; force?: boolean };

export interface OtaControllerOptions {
  contract: OtaContract;
  engine: UpdatesEngineStatus & Partial<UpdatesEngine>;
  recovery: Pick<OtaRecovery, "getStateAsync" | "stageActivationAsync"> | null;
  storage: Pick<KeyValueStore, "getItem" | "setItem">;
  fetchPointer: (request: { force: boolean }) => Promise<unknown>;
  log: OtaLog;
  now?: () => number;
  readTimeoutMs?: number;
}

const WORK_FIRST = "لديك عملية قيد التنفيذ. انتظر حتى تظهر نتيجتها، ثم طبّق التحديث.";
const RESTART_FAILED = "تعذر إعادة التشغيل الآن. يمكنك المحاولة مجددًا أو اختيار لاحقًا.";

/** Looks for new scripts, has the engine download them, and restarts the app on them now or later. */
export function createOtaController(options: OtaControllerOptions) {
  const { contract, engine, recovery, storage, fetchPointer, log } = options;
  const { now = Date.now, readTimeoutMs = 15_000 } = options;
  // Each runtime version and channel has a record of its own, so waits and generations don't carry
  // over to another.
  const recordKey = `@sv_ota_v1:${contract.runtimeVersion}:${contract.channel}`;
  const { snapshot, subscribe, update } = createStore<OtaControllerSnapshot>({
    status: "idle",
    pointer: null,
    message: "",
    nextCheckAt: null,
    lastAttempt: null,
    lastReason: "",
    phase: "",
    failures: 0,
  });

  const checkAlone = createCheckFlight<OtaCheckResult>(({ status }) => status === "skipped");
  let failures = 0;
  let isApplying = false;

  const logRun: OtaLog = (event, fields) => log(event, { runtimeVersion: engine.runtimeVersion, ...fields });
  const writeRecord = (record: OtaRetryRecord) => storage.setItem(recordKey, JSON.stringify(record));

  /** Never rejects. A forced one is made although none is due yet. */
  function check(request: OtaCheckRequest = {}): Promise<OtaCheckResult> {
    const { trigger = "unspecified", force = false } =
      typeof request === "string" ? { trigger: request } : request;
    const isForced = force === true;
    return checkAlone(isForced, () => runCheck(trigger, isForced));
  }

  async function runCheck(trigger: string, isForced: boolean): Promise<OtaCheckResult> {
    // Leaves the status as it is; only the reason changes.
    const skip = (reason: string, fields: object = {}) => {
      update({ lastReason: reason });
      logRun("check_skipped", { reason, trigger, ...fields });
    };
    const enter = (phase: string) => {
      update({ phase });
      logRun("check_phase", { reason: phase, trigger });
    };

    logRun("check_requested", { trigger });
    // Without the recovery module nothing is fetched, as a broken update could not be held back
    // later.
    if (!engine.isEnabled || !recovery) {
      const reason = engine.isEnabled ? "recovery_unavailable" : "engine_disabled";
      update({ nextCheckAt: null });
      skip(reason);
      return { status: "unavailable", reason };
    }
    // Holds for forced checks too. The answer is "available", so a caller can go on to apply
    // without knowing that the update was there before.
    if (["downloading", "ready", "deferred", "applying"].includes(snapshot().status)) {
      skip("candidate_retained");
      return { status: "available", reason: "candidate_retained" };
    }

    /** Null until it was read: what cannot be read is not written over, what is no record is. */
    let record: OtaRetryRecord | null = null;

    // For each outcome that isn't a failure, refusals included. It clears the retry time that was
    // written ahead, so the next check waits localTtlMs from the last attempt. If the write
    // rejects, the whole check counts as failed.
    async function complete(accepted: OtaRetryRecord) {
      failures = 0;
      Object.assign(accepted, { retryAt: 0, failures: 0 });
      await writeRecord(accepted);
      const nextCheckAt = Number(accepted.lastAttempt) + contract.localTtlMs;
      update({ nextCheckAt, failures: 0, phase: "complete" });
      logRun("check_completed", { trigger });
    }

    try {
      enter("recovery");
      const state = await readInTime(() => recovery.getStateAsync());
      // Stops before the storage is touched. No timer is wanted, so someone has to ask again once
      // the state has changed.
      if (state.embeddedOnly || state.pending) {
        const reason = state.embeddedOnly ? "embedded_recovery" : "startup_health_pending";
        update({ nextCheckAt: null });
        skip(reason);
        return { status: "blocked", reason };
      }

      enter("storage");
      const stored = readRetryRecord(await readInTime(() => storage.getItem(recordKey)));
      // Assigned before the throw, so that fail gets an empty record instead of null and replaces
      // the unreadable text.
      record = stored ?? {};
      if (!stored) throw new Error("ota_retry_record_unreadable");

      const dueAt = checkDueAt(record, now(), contract.localTtlMs);
      if (!isForced && dueAt > now()) {
        // complete leaves retryAt at 0, so any other number stems from a check that failed or
        // never ended.
        const reason = Number(record.retryAt) ? "retry_backoff" : "local_ttl";
        const lastAttempt = Number(record.lastAttempt);
        update({ nextCheckAt: dueAt, lastAttempt, failures: storedFailures(record) });
        skip(reason, { lastAttempt, nextCheckAt: dueAt });
        return { status: "skipped", reason };
      }

      // The stored count survives a restart of the app; the one in memory survives a failed write.
      // With 2 stored, the wait written below is that of a third failure, just as fail would count
      // it.
      failures = Math.max(failures, storedFailures(record));
      const lastAttempt = now();
      // Should the app die before the check ends, the next one waits as if this one had failed.
      Object.assign(record, { lastAttempt, retryAt: lastAttempt + retryDelay(failures + 1) });
      await writeRecord(record);
      update({ lastAttempt, lastReason: "", message: "" });

      enter("pointer");
      const document = await fetchPointer({ force: isForced });
      if (document === null) {
        await complete(record);
        update({ status: "idle", pointer: null });
        return { status: "none" };
      }
      const pointer = validatePointer(document, contract);
      // A well-formed pointer can still be meant for another runtime version. That is no failure,
      // so the normal wait applies and not the retry delay.
      if (pointer.runtimeVersion !== engine.runtimeVersion) {
        await complete(record);
        update({ status: "apk-required", pointer: null });
        logRun("apk_required");
        return { status: "blocked", reason: "apk_required" };
      }
      const { updateId } = pointer;
      const refusal = refusalOf(pointer, state, record);
      if (refusal) {
        await complete(record);
        skip(refusal, { updateId });
        return { status: refusal === "already_running" ? "none" : "blocked", reason: refusal };
      }

      update({ status: "downloading", pointer, nextCheckAt: null, message: "" });

      enter("selection");
      // Has to come before the fetch: fetchUpdateAsync is given no id, and expo-updates sends the
      // extra params along with its requests.
      await engine.setExtraParamAsync?.("sv-update-id", updateId);
      enter("download");
      const fetched = await engine.fetchUpdateAsync?.();
      // Also the way out if the engine has no fetchUpdateAsync, as the result is then undefined.
      if (!fetched?.isNew) {
        await complete(record);
        update({ status: "idle", pointer: null });
        skip("no_new_candidate", { updateId });
        return { status: "none", reason: "no_new_candidate" };
      }
      const { id, runtimeVersion, createdAt = "" } = fetched.manifest ?? {};
      // The pointer only asked for an update; the manifest says which one came. On a mismatch the
      // status goes back to idle, so apply won't start it.
      if (id !== updateId || runtimeVersion !== engine.runtimeVersion) {
        throw new Error("ota_download_identity_mismatch");
      }
      // The pointer isn't signed: a made-up number would refuse real ones. The update's own time is.
      const madeAt = Math.floor(Date.parse(createdAt) / 1000);
      // The smaller one is kept: a pointer with 9999999999 and an update made at
      // 2026-12-30T10:00:00Z give 1798624800, while a generation of 5 stays 5. Without a readable
      // createdAt the pointer's number stands.
      record.generation = Math.min(pointer.generation, madeAt || pointer.generation);
      await complete(record);
      // complete has just set a time for the next check; a held update needs none.
      update({ status: "ready", nextCheckAt: null });
      logRun("downloaded", { updateId, source: "r2" });
      return { status: "available" };
    } catch {
      return fail(trigger, record);
    }
  }

  // The running update comes first, as it is the one case that counts as "none". An equal
  // generation passes: against a stored 7, 6 is refused and 7 is taken.
  function refusalOf(pointer: OtaPointer, { rejected }: OtaRecoveryState, record: OtaRetryRecord) {
    if (pointer.updateId === engine.updateId) return "already_running";
    if (readRejected(rejected).includes(pointer.updateId)) return "rejected_update";
    return pointer.generation < storedGeneration(record, now()) ? "older_generation" : null;
  }

  async function fail(trigger: string, record: OtaRetryRecord | null): Promise<OtaCheckResult> {
    const reason = "check_or_download_failed";
    failures += 1;
    const nextCheckAt = now() + retryDelay(failures);
    logRun("failure", { reason, phase: snapshot().phase, trigger, nextCheckAt, failures });
    // Writes a copy of the record, so an accepted generation is kept. A failed write is only
    // logged, and the count and the next time still reach the snapshot.
    if (record) {
      await writeRecord({ ...record, lastAttempt: now(), retryAt: nextCheckAt, failures }).catch(() =>
        logRun("failure", { reason: "retry_state_write_failed", trigger }),
      );
    }
    update({ status: "idle", pointer: null, nextCheckAt, lastReason: reason, failures });
    return { status: "error", reason };
  }

  /** A module or store that never answers must not hold up every later check. */
  async function readInTime<T>(read: () => Promise<T>): Promise<T> {
    // The value is wrapped so that a stored null differs from no answer in time. The async
    // function also turns an error thrown directly by read into a rejection.
    const answer = await waitAtMost(readTimeoutMs, (async () => ({ value: await read() }))());
    if (!answer) throw new Error("ota_read_failed");
    return answer.value;
  }

  const holdsCandidate = () => ["ready", "deferred"].includes(snapshot().status);
  const candidateId = () => snapshot().pointer?.updateId ?? "";

  /** The update waits for the next return to the app. */
  function later(): boolean {
    if (!holdsCandidate()) return false;
    update({ status: "deferred", message: "" });
    log("deferred", { reason: "user_chose_next_launch", updateId: candidateId() });
    return true;
  }

  /** Restarts the app, but not in the middle of something that is being paid for. */
  async function apply({ automatic = false } = {}): Promise<boolean> {
    if (isApplying || !holdsCandidate()) return false;
    // Makes the update available for another try: after an automatic attempt at the next return,
    // otherwise when the user asks.
    const keep = (message: string, lastReason: string) => {
      update({ status: automatic ? "deferred" : "ready", message, lastReason });
      return false;
    };
    const waitForWork = () => {
      // The hint may have been replaced by then, and another message must not be wiped.
      void afterWork().then(() => snapshot().message === WORK_FIRST && update({ message: "" }));
      return keep(WORK_FIRST, "work_under_way");
    };
    if (isWorkUnderWay()) return waitForWork();
    isApplying = true;
    const updateId = candidateId();
    update({ status: "applying", message: "" });
    try {
      // Comes before the reload, which ends this run. If staging rejects, the app doesn't restart.
      await recovery?.stageActivationAsync(updateId);
      // Work may have begun while the update was being staged.
      if (isWorkUnderWay()) return waitForWork();
      logRun("activation_requested", { updateId, source: "r2" });
      await engine.reloadAsync?.();
      return true;
    } catch {
      log("failure", { reason: "activation_failed", updateId });
      return keep(RESTART_FAILED, "activation_failed");
    } finally {
      isApplying = false;
    }
  }

  return { snapshot, subscribe, check, later, apply };
}

export type OtaController = ReturnType<typeof createOtaController>;

/**
 * Nothing stored gives an empty list. Anything else must be a JSON array; otherwise this throws
 * and the check ends as an error, rather than taking an update that may be on the list.
 */
function readRejected(rejected: unknown): unknown[] {
  const ids: unknown = rejected ? JSON.parse(String(rejected)) : [];
  if (!Array.isArray(ids)) throw new Error("ota_rejected_list_unreadable");
  return ids;
}
