import { createManualUpdateCoordinator } from "./manualUpdate";

const LATEST = "أنت تستخدم أحدث التحديثات المتاحة.";
const FOUND = "يوجد تحديث متاح في الشاشة الرئيسية.";
const HALF = "يوجد تحديث متاح، وتعذر إكمال فحص بقية التحديثات. حاول مجددًا.";
const FAILED = "تعذر إكمال فحص التحديثات. تحقق من الاتصال وحاول مجددًا.";

it.each([
  ["none", "none", "none", LATEST],
  ["available", "none", "available", FOUND],
  ["none", "available", "available", FOUND],
  ["available", "blocked", "available", FOUND],
  ["none", "blocked", "none", LATEST],
  ["available", "error", "error", HALF],
  [new Error("offline"), "available", "error", HALF],
  ["none", "unavailable", "none", LATEST],
  ["available", "unavailable", "available", FOUND],
  ["error", "unavailable", "error", FAILED],
  ["unavailable", "none", "error", FAILED],
] as const)(
  "the APK check ends with %p and the check for other updates with %p",
  async (apk, ota, status, message) => {
    const coordinator = createManualUpdateCoordinator({
      checkApk: () => {
        if (apk instanceof Error) throw apk;
        return apk;
      },
      checkOta: () => ({ status: ota }),
    });
    expect(await coordinator.run()).toEqual({ status, message });
  },
);

it("an update that needs a newer APK counts as found, as the home tab shows it", async () => {
  const coordinator = createManualUpdateCoordinator({
    checkApk: () => "none",
    checkOta: () => ({ status: "blocked", reason: "apk_required" }),
  });
  expect(await coordinator.run()).toEqual({ status: "available", message: FOUND });
});

it("runs one check at a time, and shows no result after it was cleared", async () => {
  const checkApk = jest.fn(() => "available");
  const coordinator = createManualUpdateCoordinator({ checkApk, checkOta: () => ({ status: "none" }) });
  const run = coordinator.run();
  expect(coordinator.snapshot().status).toBe("checking");
  expect(coordinator.run()).toBe(run);
  coordinator.clear();
  expect((await run).status).toBe("idle");
  expect(checkApk).toHaveBeenCalledTimes(1);
});

it("only mentions the APK in a build that can't download other updates", () => {
  const checks = { checkApk: () => "none", checkOta: () => ({ status: "unavailable" }) as const };
  const coordinator = createManualUpdateCoordinator({ ...checks, downloadsUpdates: false });
  void coordinator.run();
  expect(coordinator.snapshot().message).toBe("جارٍ فحص تحديثات التطبيق…");
});
