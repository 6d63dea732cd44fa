/*
 * Tests the approval flow against the sandbox service and the real storage module, looking at both
 * the store's snapshot and the stored JSON, since the two must agree after each step. A new flow
 * on the same storage plays the part of a restarted app. Replies that the sandbox wouldn't give
 * are mocked on `API`, and old requests are written straight into storage.
 */
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { sandboxControl, type SandboxAccount } from "../../../services/testing/sandbox";
import { createApprovalFlow } from "./approvalFlow";

/**
 * Must equal the storage key in `approvalRequest.ts`, which isn't exported. With another key,
 * `stored` would read null whatever the flow does.
 */
const KEY = "@sarvo_auth_pending_admin_review_v1";
/**
 * Seven days in milliseconds: 7 × 24 × 3,600 × 1,000.
 */
const WEEK = 604_800_000;
const CHALLENGE = "sv_0123456789abcdef";

const device = { deviceId: "new-phone", deviceName: "New phone" };
/**
 * A missing entry becomes the text "null" and so parses to null, which lets the tests compare
 * without a special case.
 */
const stored = async () => JSON.parse((await storage.getItem(KEY)) ?? "null") as unknown;

/**
 * Files a password reset for a new sandbox account and returns the flow too, for tests that go on
 * with the same store.
 */
async function resetRequest() {
  const { phone } = await sandboxControl<SandboxAccount>("account");
  const flow = createApprovalFlow();
  const request = await flow.begin("password_reset", { phone, newPassword: "jadeeda77", ...device });
  return { phone, flow, request };
}

// Storage outlives a test, so a request left behind would be loaded by the next one.
beforeEach(() => storage.removeItem(KEY));
afterEach(() => jest.restoreAllMocks());

test("a request survives a restart, gets the decision when checked, and is deleted when cleared", async () => {
  const { phone, request } = await resetRequest();
  // Shares nothing with the flow that filed the request, so whatever it shows after `load` came
  // from storage.
  const flow = createApprovalFlow();
  await flow.load();
  expect(flow.store.snapshot()).toEqual({
    approvalRequest: request,
    approvalVisible: true,
    status: "pending",
  });

  expect(await flow.check()).toBe("pending");
  await sandboxControl("decide", { phone, decision: "rejected" });
  expect(await flow.check()).toBe("rejected");
  flow.hide();
  expect(flow.store.snapshot()).toMatchObject({ approvalVisible: false, status: "rejected" });
  // Hiding must leave the stored copy alone, or the request couldn't be followed after a restart.
  expect(await stored()).toEqual(request);

  await flow.clear();
  expect(flow.store.snapshot()).toEqual({ approvalRequest: null, approvalVisible: false, status: "pending" });
  expect(await stored()).toBeNull();
  expect(await flow.check()).toBeNull();
});

test("a request is stored before it is shown, as the app may be closed at once", async () => {
  const { phone } = await sandboxControl<SandboxAccount>("account");
  const { store, begin } = createApprovalFlow();
  let storedWhenShown: Promise<unknown> | undefined;
  // `??=` keeps the read that the first notification started. If the flow updated its store before
  // writing, this read would find null.
  store.subscribe(() => (storedWhenShown ??= stored()));
  const request = await begin("password_reset", { phone, newPassword: "jadeeda77", ...device });
  expect(await storedWhenShown).toEqual(request);
});

test("one operation runs at a time, and the result of an outdated check is ignored", async () => {
  const { phone, flow } = await resetRequest();
  await sandboxControl("decide", { phone, decision: "approved" });
  // Not awaited on purpose: `check` marks the flow as working before its first `await`, so the
  // next two calls meet a running operation.
  const overtaken = flow.check();
  expect(await flow.check()).toBeNull();
  await expect(flow.begin("device_approval", { phone, ...device })).rejects.toThrow("هناك طلب قيد المعالجة.");
  // `clear` isn't held up by the running check. It replaces the request in the store, which the
  // overtaken check notices when its reply arrives, so "approved" is dropped.
  await flow.clear();
  expect(await overtaken).toBeNull();
  expect(flow.store.snapshot().status).toBe("pending");
});

// The cases in turn: a refusal with its own text, a signup without a signup id, a challenge with
// capital letters, and a reset whose `manualReview` is the text "true" instead of the boolean.
test.each([
  ["signup", { RC: 5, RD: "الرقم محظور." }, "الرقم محظور."],
  ["signup", { RC: 1, challengeId: CHALLENGE }, "لم تصل بيانات متابعة آمنة من الخدمة."],
  ["device_approval", { RC: 1, challengeId: "sv_0123456789ABCDEF" }, "لم تصل بيانات متابعة آمنة من الخدمة."],
  [
    "password_reset",
    { RC: 1, challengeId: CHALLENGE, manualReview: "true" },
    expect.stringContaining("موافقة الإدارة"),
  ],
] as const)("a %s that is answered with %j is not kept", async (purpose, reply, message) => {
  jest.spyOn(API, "requestSmsChallenge").mockResolvedValue(reply);
  const flow = createApprovalFlow();
  await expect(flow.begin(purpose, { phone: "771234567", ...device })).rejects.toMatchObject({ message });
  expect(flow.store.snapshot().approvalRequest).toBeNull();
  expect(await stored()).toBeNull();
});

// A reset is refused at exactly one week and kept a minute earlier. A signup doesn't expire, even
// after 50 weeks. A negative age means a creation time in the future, which is refused for each
// purpose.
test.each([
  ["password_reset", WEEK, false],
  ["password_reset", WEEK - 60_000, true],
  ["signup", 50 * WEEK, true],
  ["signup", -60_000, false],
])("a stored %s that is %d ms old can be followed: %s", async (purpose, age, isKept) => {
  const request = { purpose, phone: "771234567", deviceId: "a", challengeId: CHALLENGE, signupRequestId: "" };
  await storage.setItem(KEY, JSON.stringify({ ...request, createdAt: Date.now() - age }));
  const flow = createApprovalFlow();
  await flow.load();
  expect(flow.store.snapshot().approvalVisible).toBe(isKept);
  // A request that can't be followed must also be gone from storage, not just left out of the
  // store.
  expect((await stored()) !== null).toBe(isKept);
});
