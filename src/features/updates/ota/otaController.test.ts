/*
 * Drives the real controller through checks, postponements and restarts on a simulated phone. The
 * setup gives each test its own clock, stored record and published pointer, which the test may
 * change between two calls, so hours pass without waiting. The tracking of open work is the real
 * one and is shared by the tests, so work that a test begins has to end in it.
 */
import { beginWork } from "../../../services/workUnderWay";
import { checkDueAt, retryDelay } from "./checkTimes";
import { OTA_CONTRACT } from "./contract";
import { createOtaController } from "./otaController";
import type { OtaControllerOptions } from "./otaControllerTypes";

/**
 * Spelled out, so that a changed key, which would lose the records on the phones, fails the tests.
 */
const KEY = `@sv_ota_v1:${OTA_CONTRACT.runtimeVersion}:production`;
/**
 * A whole number of seconds, and later than the pointer's publishedAt, so that this doesn't count
 * as the future.
 */
const NOW = 1_800_000_000_000;
const MINUTE = 60_000;

/**
 * Passes the validation as it is. The tests vary single fields in copies.
 */
const POINTER = {
  schemaVersion: 1,
  applicationId: OTA_CONTRACT.applicationId,
  platform: "android",
  runtimeVersion: OTA_CONTRACT.runtimeVersion,
  channel: "production",
  updateId: "7d0f6c52-3b0a-4a55-9d3e-5f0c6a1b2c3d",
  previousUpdateId: null,
  commit: "0123456789abcdef0123456789abcdef01234567",
  publishedAt: "2026-12-30T10:00:00.000Z",
  sizeBytes: 1,
  generation: 5,
  rollout: { percentage: 100, audience: "all" },
};

/**
 * Null and a missing field differ: a null pointer means that nothing is published and a null
 * recovery that there is no module, while a missing field takes the default.
 */
interface Setting {
  stored?: string | null;
  pointer?: unknown;
  recovery?: object | null;
  engine?: object;
}

function setUp({ stored = null, pointer = POINTER, recovery = {}, engine = {} }: Setting = {}) {
  // The functions below read these fields at each call, so a change takes effect with the next
  // check.
  const phone = { stored, pointer, now: NOW, fetches: 0 };
  // Has no creation time, so the generation of the pointer is stored unchanged.
  const manifest = { id: POINTER.updateId, runtimeVersion: OTA_CONTRACT.runtimeVersion };
  const download = jest.fn(async () => ({ isNew: true, manifest }));
  const options: OtaControllerOptions = {
    contract: OTA_CONTRACT,
    engine: {
      isEnabled: true,
      updateId: "running",
      runtimeVersion: OTA_CONTRACT.runtimeVersion,
      manifest: null,
      isEmbeddedLaunch: true,
      setExtraParamAsync: jest.fn(async () => undefined),
      fetchUpdateAsync: download,
      reloadAsync: jest.fn(async () => undefined),
      ...engine,
    },
    recovery: recovery && {
      // The same object is the reported state and, spread below, the source of methods that
      // replace the defaults.
      getStateAsync: async () => recovery,
      stageActivationAsync: async () => undefined,
      ...recovery,
    },
    storage: {
      getItem: async () => phone.stored,
      setItem: async (key, value) => {
        expect(key).toBe(KEY);
        phone.stored = value;
      },
      // Resolves to the function that lets the storage go on.
      pause: async () => () => undefined,
    },
    fetchPointer: async () => {
      phone.fetches += 1;
      // An Error as the pointer simulates a failed request.
      if (phone.pointer instanceof Error) throw phone.pointer;
      return phone.pointer;
    },
    log: () => undefined,
    now: () => phone.now,
  };
  // Before the first write this is an empty record.
  const record = () => JSON.parse(phone.stored ?? "{}") as Record<string, number>;
  return {
    controller: createOtaController(options),
    phone,
    record,
    download,
    engine: options.engine,
    storage: options.storage,
  };
}

describe("a check", () => {
  it("downloads exactly the published update and holds it", async () => {
    const { controller, engine, record } = setUp();
    expect(await controller.check("startup")).toEqual({ status: "available" });
    expect(engine.setExtraParamAsync).toHaveBeenCalledWith("sv-update-id", POINTER.updateId);
    expect(controller.snapshot()).toMatchObject({ status: "ready", pointer: POINTER, nextCheckAt: null });
    expect(record()).toMatchObject({ generation: 5, retryAt: 0, failures: 0, lastAttempt: NOW });
    // The second check ends before the storage and the server are asked.
    expect(await controller.check()).toEqual({ status: "available", reason: "candidate_retained" });
  });

  // Each row departs from a phone that would get the update. In the last column, undefined stands
  // for a result without a reason, which toEqual treats alike.
  it.each<[string, Setting, string, string | undefined]>([
    ["updates are disabled", { engine: { isEnabled: false } }, "unavailable", "engine_disabled"],
    ["there is no recovery module", { recovery: null }, "unavailable", "recovery_unavailable"],
    [
      "only the APK's own bundle may run",
      { recovery: { embeddedOnly: true } },
      "blocked",
      "embedded_recovery",
    ],
    [
      "only that may run, after an unconfirmed start",
      { recovery: { embeddedOnly: true, pending: true } },
      "blocked",
      "embedded_recovery",
    ],
    ["the start is unconfirmed", { recovery: { pending: true } }, "blocked", "startup_health_pending"],
    ["nothing is published", { pointer: null }, "none", undefined],
    ["it runs already", { engine: { updateId: POINTER.updateId } }, "none", "already_running"],
    [
      "it failed before",
      { recovery: { rejected: JSON.stringify([POINTER.updateId]) } },
      "blocked",
      "rejected_update",
    ],
    ["a newer one was downloaded", { stored: '{"generation":6}' }, "blocked", "older_generation"],
    [
      "it needs another APK",
      { pointer: { ...POINTER, runtimeVersion: "sv58-native-1" } },
      "blocked",
      "apk_required",
    ],
    [
      "the server offers nothing new",
      { engine: { fetchUpdateAsync: async () => ({ isNew: false }) } },
      "none",
      "no_new_candidate",
    ],
    [
      "another update arrives",
      { engine: { fetchUpdateAsync: async () => ({ isNew: true, manifest: { id: "other" } }) } },
      "error",
      "check_or_download_failed",
    ],
    ["the rejected list is broken", { recovery: { rejected: "[" } }, "error", "check_or_download_failed"],
  ])("ends without an update when %s", async (_when, setting, status, reason) => {
    const { controller, download } = setUp(setting);
    expect(await controller.check({ trigger: "manual", force: true })).toEqual({ status, reason });
    // Rows that reach the download bring their own fetchUpdateAsync, so this mock stays unused in
    // them, too.
    expect(download).not.toHaveBeenCalled();
    expect(controller.snapshot().pointer).toBeNull();
  });

  it("still finds real updates after a pointer with a forged generation", async () => {
    const madeUp = { ...POINTER, updateId: POINTER.updateId.replace("7", "8"), generation: 9e15 };
    const { controller, phone } = setUp({ pointer: madeUp });
    // The manifest has the id of the real update, not the one asked for, so the check fails before
    // the generation 9e15 gets into the record.
    expect(await controller.check()).toMatchObject({ status: "error" });
    phone.pointer = POINTER;
    // Forced, because the failure has just set a waiting time of a minute.
    expect(await controller.check({ force: true })).toEqual({ status: "available" });

    const manifest = {
      id: POINTER.updateId,
      runtimeVersion: POINTER.runtimeVersion,
      createdAt: POINTER.publishedAt,
    };
    // The pointer claims a time one minute ahead of the phone's clock, while the manifest carries
    // an earlier creation time.
    const late = setUp({
      pointer: { ...POINTER, generation: NOW / 1000 + 60 },
      engine: { fetchUpdateAsync: async () => ({ isNew: true, manifest }) },
    });
    await late.controller.check();
    // The smaller of the two times is stored, in seconds.
    expect(late.record().generation).toBe(Date.parse(POINTER.publishedAt) / 1000);

    // A stored generation from the future counts as 0, so even the pointer's 5 is accepted.
    const fromTheFuture = setUp({ stored: JSON.stringify({ generation: NOW / 1000 + 60 }) });
    expect(await fromTheFuture.controller.check()).toEqual({ status: "available" });
  });

  it("waits longer after each failure, and the usual time after a success", async () => {
    const { controller, phone, record } = setUp({ pointer: new Error("offline") });
    // The delay doubles from one minute. The fifth would be 16 minutes and is cut to 15, where it
    // stays.
    for (const minutes of [1, 2, 4, 8, 15, 15]) {
      expect(await controller.check()).toMatchObject({ status: "error" });
      expect(controller.snapshot().nextCheckAt).toBe(phone.now + minutes * MINUTE);
      // A skipped check adds no failure, otherwise the next delay would be too long.
      expect(await controller.check()).toEqual({ status: "skipped", reason: "retry_backoff" });
      // Moves the clock exactly to the due time, at which a check already runs.
      phone.now += minutes * MINUTE;
    }
    phone.pointer = null;
    expect(await controller.check()).toEqual({ status: "none" });
    expect(record()).toMatchObject({ failures: 0, retryAt: 0 });
    expect(await controller.check()).toEqual({ status: "skipped", reason: "local_ttl" });
  });

  it.each(["{broken", "null", "[]"])("replaces an invalid stored record: %s", async (stored) => {
    const { controller, phone } = setUp({ stored });
    // The first check fails because of the broken text, but leaves a valid record behind, with a
    // wait of one minute.
    expect(await controller.check()).toMatchObject({ status: "error" });
    phone.now += MINUTE;
    expect(await controller.check()).toEqual({ status: "available" });
  });

  it("is repeated for a forced call only if the running check was skipped", async () => {
    // Without a retry time, the next check is due six hours after the last attempt, so an unforced
    // one is skipped now.
    const recent = JSON.stringify({ lastAttempt: NOW - MINUTE });
    const { controller, phone } = setUp({ stored: recent, pointer: null });
    // The forced call joins the skipped check and then gets one of its own.
    const results = await Promise.all([controller.check(), controller.check({ force: true })]);
    expect(results.map(({ status }) => status)).toEqual(["skipped", "none"]);

    // Now the unforced check is due and really runs, so the forced call shares it. Together with
    // the forced check above, that makes two requests.
    phone.now += OTA_CONTRACT.localTtlMs;
    await Promise.all([controller.check(), controller.check({ force: true })]);
    expect(phone.fetches).toBe(2);
  });
});

it("restarts on the update now or later, and offers it again if that fails", async () => {
  const reloadAsync = jest.fn().mockRejectedValue(new Error("busy"));
  const { controller } = setUp({ engine: { reloadAsync } });
  // Without a ready update, there is nothing to postpone or to apply.
  expect([controller.later(), await controller.apply()]).toEqual([false, false]);
  await controller.check();

  // Two presses in quick succession lead to a single attempt to restart, and both learn that it
  // failed.
  const [first, second] = await Promise.all([controller.apply(), controller.apply()]);
  expect([first, second, reloadAsync.mock.calls.length]).toEqual([false, false, 1]);
  expect(controller.snapshot()).toMatchObject({ status: "ready", message: expect.stringContaining("تعذر") });

  expect(controller.later()).toBe(true);
  // A failed automatic restart returns to the postponed state, not to the ready one.
  await controller.apply({ automatic: true });
  expect(controller.snapshot().status).toBe("deferred");
});

it("doesn't restart during a payment, even if that began after the press", async () => {
  const reloadAsync = jest.fn(async () => undefined);
  const stageActivationAsync = jest.fn(async () => undefined);
  const { controller, storage } = setUp({ engine: { reloadAsync }, recovery: { stageActivationAsync } });
  await controller.check();
  const resume = jest.fn();
  // Replaces the default, so that the test can see whether the storage is released again.
  jest.spyOn(storage, "pause").mockResolvedValue(resume);

  const endFirst = beginWork();
  expect(await controller.apply()).toBe(false);
  // With an order open, the attempt ends before the recovery module is told of it.
  expect(stageActivationAsync).not.toHaveBeenCalled();
  endFirst();
  const isApplied = controller.apply();
  // Begins while the restart is still being prepared, so looking for open work once, at the press,
  // isn't enough.
  const endSecond = beginWork();
  expect(await isApplied).toBe(false);
  const message = expect.stringContaining("لديك عملية قيد التنفيذ");
  expect(controller.snapshot()).toMatchObject({ status: "ready", message });
  expect(reloadAsync).not.toHaveBeenCalled();
  // The storage was already paused when the second order was noticed, and has to go on.
  expect(resume).toHaveBeenCalled();

  endSecond();
  // The message goes away by itself once the work has ended, one promise step later.
  await Promise.resolve();
  expect(controller.snapshot().message).toBe("");
  expect(await controller.apply()).toBe(true);
});

it("restarts while the storage is at rest, which goes on if the restart fails", async () => {
  const reloadAsync = jest.fn(async () => undefined).mockRejectedValueOnce(new Error("busy"));
  const { controller, storage } = setUp({ engine: { reloadAsync } });
  await controller.check();
  const resume = jest.fn();
  let endWrite = () => {};
  // Stays pending until endWrite is called, like a pause that waits for a write under way.
  const pausing = new Promise<() => void>((resolve) => (endWrite = () => resolve(resume)));
  jest.spyOn(storage, "pause").mockReturnValue(pausing);

  const failed = controller.apply();
  // Lets all pending promise steps run, so a restart that didn't wait for the storage would have
  // happened by now.
  await new Promise((resolve) => setTimeout(resolve));
  expect(reloadAsync).not.toHaveBeenCalled();
  endWrite();
  expect(await failed).toBe(false);
  expect(resume).toHaveBeenCalledTimes(1);

  expect(await controller.apply()).toBe(true);
  // Still the one call from the failed attempt: after a successful restart the storage stays
  // paused.
  expect(resume).toHaveBeenCalledTimes(1);
});

it("checks at once if the phone's clock was set back", () => {
  // The last attempt lies one millisecond ahead of the clock, so the stored retry time is ignored
  // as well.
  expect(checkDueAt({ lastAttempt: NOW + 1, retryAt: NOW + 5 }, NOW, 10)).toBe(NOW);
  // No failure counts like one. With 99, the doublings stop at four, and the resulting 16 minutes
  // are cut to 15.
  expect([0, 1, 2, 5, 99].map(retryDelay)).toEqual([1, 1, 2, 15, 15].map((minutes) => minutes * MINUTE));
});
