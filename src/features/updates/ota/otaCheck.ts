/*
 * Takes a check for an update through its stages: whether updates work here, whether a check is
 * due, what the pointer names, whether this phone may take it, and the download. Each stage ends
 * the check with a result or hands over to the next, and errors thrown on the way lead to one
 * place that plans the retry. The state goes into the controller's store, which later checks
 * consult, and the times go into the phone's storage. An attempt is stored before the server is
 * asked, so the order of these steps matters.
 */
import type { Store } from "../../../lib/store";
import { waitAtMost } from "../../../lib/waitAtMost";
import { createCheckFlight } from "../checkFlight";
import {
  checkDueAt,
  readRetryRecord,
  retryDelay,
  storedFailures,
  storedGeneration,
  type OtaRetryRecord,
} from "./checkTimes";
import type {
  OtaCheckRequest,
  OtaCheckResult,
  OtaControllerOptions,
  OtaControllerSnapshot,
  OtaRecoveryState,
} from "./otaControllerTypes";
import type { OtaLogFields } from "./otaLog";
import { validatePointer, type OtaPointer } from "./pointer";

/**
 * What a check carries through its stages, so that the handling of a failure knows its trigger and
 * the record read so far.
 */
interface Run {
  trigger: string;
  isForced: boolean;
  /** Null until it was read: a failed check replaces an invalid record, but not one that it couldn't read. */
  record: OtaRetryRecord | null;
}

/** Returns the function that looks for an update and has expo-updates download it. */
export function createOtaCheck(
  options: OtaControllerOptions,
  { snapshot, update }: Pick<Store<OtaControllerSnapshot>, "snapshot" | "update">,
) {
  const { contract, engine, recovery, storage, fetchPointer, log } = options;
  const { now = Date.now, readTimeoutMs = 15_000 } = options;
  // A build with another runtime version starts with an empty record: neither waiting times nor
  // the generation carry over.
  const recordKey = `@sv_ota_v1:${contract.runtimeVersion}:${contract.channel}`;
  // A forced call during a running check shares its result, unless that check was skipped because
  // none was due. Then a forced one follows.
  const checkAlone = createCheckFlight<OtaCheckResult>(({ status }) => status === "skipped");
  // Kept in memory too, so that the delays grow even while the storage fails.
  let failures = 0;

  /** Never rejects. A forced check runs even if none is due yet. */
  function check(request: OtaCheckRequest = {}): Promise<OtaCheckResult> {
    const { trigger = "unspecified", force = false } =
      typeof request === "string" ? { trigger: request } : request;
    const isForced = force === true;
    return checkAlone(isForced, () => runCheck({ trigger, isForced, record: null }));
  }

  async function runCheck(run: Run): Promise<OtaCheckResult> {
    logRun("check_requested", { trigger: run.trigger });
    if (!engine.isEnabled || !recovery) {
      update({ nextCheckAt: null });
      return skip(run, "unavailable", engine.isEnabled ? "recovery_unavailable" : "engine_disabled");
    }
    // An update that is loading or waiting is kept, even if the check is forced. The answer
    // "available" lets the caller go on to apply it.
    if (["downloading", "ready", "deferred", "applying"].includes(snapshot().status)) {
      return skip(run, "available", "candidate_retained");
    }
    try {
      enter(run, "recovery");
      const state = await readInTime(() => recovery.getStateAsync());
      // Both flags can be set at once. The reason then names the embedded bundle.
      if (state.embeddedOnly || state.pending) {
        update({ nextCheckAt: null });
        return skip(run, "blocked", state.embeddedOnly ? "embedded_recovery" : "startup_health_pending");
      }
      // The await matters: without it, a rejection would bypass the catch below, and no retry
      // would be planned.
      return await checkIfDue(run, state);
    } catch {
      return fail(run);
    }
  }

  async function checkIfDue(run: Run, state: OtaRecoveryState): Promise<OtaCheckResult> {
    enter(run, "storage");
    const record = readRetryRecord(await readInTime(() => storage.getItem(recordKey)));
    // Has to come before the throw: the failed check then writes a valid record over the broken
    // text, and the next check can read it.
    run.record = record ?? {};
    if (!record) throw new Error("ota_retry_record_unreadable");

    const dueAt = checkDueAt(record, now(), contract.localTtlMs);
    // After a completed check at 12:00 with a time to live of six hours, an unforced one at 14:00
    // is skipped, and 18:00 is given as the next time.
    if (!run.isForced && dueAt > now()) {
      const lastAttempt = Number(record.lastAttempt);
      update({ nextCheckAt: dueAt, lastAttempt, failures: storedFailures(record) });
      // A completed check stores 0 here, so another number means that the last one failed or was
      // cut short.
      const reason = Number(record.retryAt) ? "retry_backoff" : "local_ttl";
      return skip(run, "skipped", reason, { lastAttempt, nextCheckAt: dueAt });
    }

    // Memory is ahead if the last failure couldn't be stored, the storage is ahead after a restart
    // of the app.
    failures = Math.max(failures, storedFailures(record));
    const lastAttempt = now();
    // If the app ends before the check does, the next check waits as if this one had failed.
    Object.assign(record, { lastAttempt, retryAt: lastAttempt + retryDelay(failures + 1) });
    // If this write fails, the check ends as failed without asking the server.
    await writeRecord(record);
    update({ lastAttempt, lastReason: "", message: "" });
    return findUpdate(run, state, record);
  }

  /** Reads the published pointer, and downloads its update unless this phone must not install it. */
  async function findUpdate(
    run: Run,
    state: OtaRecoveryState,
    record: OtaRetryRecord,
  ): Promise<OtaCheckResult> {
    enter(run, "pointer");
    const document = await fetchPointer({ force: run.isForced });
    // Nothing published is a normal outcome, followed by the usual waiting time.
    if (document === null) {
      await complete(run, record);
      update({ status: "idle", pointer: null });
      return { status: "none" };
    }
    const pointer = validatePointer(document, contract);
    if (pointer.runtimeVersion !== engine.runtimeVersion) {
      await complete(run, record);
      update({ status: "apk-required", pointer: null });
      logRun("apk_required");
      return { status: "blocked", reason: "apk_required" };
    }
    const refusal = refusalOf(pointer, state, record);
    if (refusal) {
      // A refusal counts as a completed check, so the failures in a row start again from 0.
      await complete(run, record);
      const status = refusal === "already_running" ? "none" : "blocked";
      return skip(run, status, refusal, { updateId: pointer.updateId });
    }
    return download(run, pointer, record);
  }

  // An equal generation passes: with 6 stored, a pointer with 5 is refused and one with 6 isn't.
  // The reason becomes part of the check's result.
  function refusalOf(pointer: OtaPointer, { rejected }: OtaRecoveryState, record: OtaRetryRecord) {
    if (pointer.updateId === engine.updateId) return "already_running";
    if (readRejected(rejected).includes(pointer.updateId)) return "rejected_update";
    return pointer.generation < storedGeneration(record, now()) ? "older_generation" : null;
  }

  async function download(run: Run, pointer: OtaPointer, record: OtaRetryRecord): Promise<OtaCheckResult> {
    const { updateId } = pointer;
    update({ status: "downloading", pointer, nextCheckAt: null, message: "" });
    enter(run, "selection");
    // Must precede the fetch, as expo-updates sends the extra parameters along with its requests.
    await engine.setExtraParamAsync?.("sv-update-id", updateId);
    enter(run, "download");
    const fetched = await engine.fetchUpdateAsync?.();
    // Also covers an engine without a fetch function, which gives undefined.
    if (!fetched?.isNew) {
      await complete(run, record);
      update({ status: "idle", pointer: null });
      return skip(run, "none", "no_new_candidate", { updateId });
    }
    const { id, runtimeVersion, createdAt = "" } = fetched.manifest ?? {};
    // The server's answer must be the very update that was checked against the rejected ones and
    // the stored generation.
    if (id !== updateId || runtimeVersion !== engine.runtimeVersion) {
      throw new Error("ota_download_identity_mismatch");
    }
    // The pointer isn't signed, and a forged generation would block real updates. The update's own time is signed.
    const madeAt = Math.floor(Date.parse(createdAt) / 1000);
    // The earlier time wins. A missing or unreadable creation time gives NaN, and the pointer's
    // generation is taken.
    record.generation = Math.min(pointer.generation, madeAt || pointer.generation);
    await complete(run, record);
    // Comes after the completion, which has just planned a next check: none is planned while an
    // update waits.
    update({ status: "ready", nextCheckAt: null });
    logRun("downloaded", { updateId, source: "r2" });
    return { status: "available" };
  }

  // The next check is counted from the start of this one, not from its end.
  async function complete({ trigger }: Run, record: OtaRetryRecord): Promise<void> {
    failures = 0;
    Object.assign(record, { retryAt: 0, failures: 0 });
    await writeRecord(record);
    const nextCheckAt = Number(record.lastAttempt) + contract.localTtlMs;
    update({ nextCheckAt, failures: 0, phase: "complete" });
    logRun("check_completed", { trigger });
  }

  async function fail({ trigger, record }: Run): Promise<OtaCheckResult> {
    const reason = "check_or_download_failed";
    failures += 1;
    // The third failure in a row waits 60 seconds times 2 squared, which is four minutes.
    const nextCheckAt = now() + retryDelay(failures);
    logRun("failure", { reason, phase: snapshot().phase, trigger, nextCheckAt, failures });
    if (record) {
      // Replaces the provisional times stored before the request, so the wait counts from the
      // failure. If this write fails, the check still ends with its result.
      await writeRecord({ ...record, lastAttempt: now(), retryAt: nextCheckAt, failures }).catch(() =>
        logRun("failure", { reason: "retry_state_write_failed", trigger }),
      );
    }
    update({ status: "idle", pointer: null, nextCheckAt, lastReason: reason, failures });
    return { status: "error", reason };
  }

  // Leaves the status in the store alone, so an update that is ready stays on offer.
  function skip(
    { trigger }: Run,
    status: OtaCheckResult["status"],
    reason: string,
    fields: OtaLogFields = {},
  ): OtaCheckResult {
    update({ lastReason: reason });
    logRun("check_skipped", { reason, trigger, ...fields });
    return { status, reason };
  }

  // The phase stays in the store, where the log entry of a failure picks it up.
  function enter({ trigger }: Run, phase: string): void {
    update({ phase });
    logRun("check_phase", { reason: phase, trigger });
  }

  function logRun(event: string, fields?: OtaLogFields): void {
    log(event, { runtimeVersion: engine.runtimeVersion, ...fields });
  }

  function writeRecord(record: OtaRetryRecord): Promise<void> {
    return storage.setItem(recordKey, JSON.stringify(record));
  }

  /** A module or store that never answers must not hold up every later check. */
  async function readInTime<T>(read: () => Promise<T>): Promise<T> {
    // The wrapper object tells a read that yields null, as for a record never stored, from one
    // that got no answer in time.
    const answer = await waitAtMost(readTimeoutMs, (async () => ({ value: await read() }))());
    if (!answer) throw new Error("ota_read_failed");
    return answer.value;
  }

  return check;
}

/**
 * Without a stored list nothing is rejected. An unreadable list throws, so that the check fails
 * instead of letting a rejected update through.
 */
function readRejected(rejected: unknown): unknown[] {
  const ids: unknown = rejected ? JSON.parse(String(rejected)) : [];
  if (!Array.isArray(ids)) throw new Error("ota_rejected_list_unreadable");
  return ids;
}
