/*
 * Checks the referral code store against the sandbox server: where a code comes from, when the
 * server is asked again and what a sign-out does to a late reply. The loadCode mock passes calls
 * to the real API and counts them. Each call of open makes a store with empty memory over the same
 * storage, which stands for a restart of the app.
 */
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { getAccountScope } from "../../../services/session/accountScope";
import { clearAuthSessionAsync, getAuthSessionOwnerEpoch } from "../../../services/session/secureSession";
import { sandboxControl, signInToSandbox } from "../../../services/testing/sandbox";
import { createReferralCodeStore, referralStorageKey } from "./referralCodeStore";

const CODE = /^SV-[A-HJ-NP-Z2-9]{16}$/;
const loadCode = jest.fn(() => API.getOrCreateReferralCode());
const open = () => createReferralCodeStore({ storage, loadCode, epoch: getAuthSessionOwnerEpoch });

async function signIn() {
  const account = await signInToSandbox();
  return { phone: account.phone, scope: getAccountScope(account) };
}

// Resets the count between tests but keeps the mock's implementation.
beforeEach(() => loadCode.mockClear());

test("the code is loaded from the server once, and then from the phone", async () => {
  const { phone, scope } = await signIn();
  // Has the right length but contains O and 1, so the store must reject it and go on to the
  // server.
  await storage.setItem(referralStorageKey(scope), "SV-ABCDEFGHJKLMNPO1");
  await sandboxControl("expire", { phone });
  const codes = open();
  // The second call starts while the first is under way and must share its request.
  const [first, second] = await Promise.all([codes.load(scope), codes.load(scope)]);
  expect(first).toMatch(CODE);
  expect(second).toBe(first);
  expect(codes.peek(scope)).toEqual({ code: first, error: "" });

  // A new store has nothing in memory, so this code comes from the phone. The count below covers
  // all three loads.
  expect(await open().load(scope)).toBe(first);
  expect(loadCode).toHaveBeenCalledTimes(1);
});

test("after a failure the server is asked again only if the user retries", async () => {
  const { phone, scope } = await signIn();
  await sandboxControl("fault", { path: "/api/referrals/code", kind: "html", phone });
  const codes = open();
  // The two messages differ: the first belongs to the failed request, the second to the remembered
  // failure, which makes no request.
  await expect(codes.load(scope)).rejects.toThrow("تعذر تحميل رمز الإحالة.");
  await expect(codes.load(scope)).rejects.toThrow("رمز الإحالة غير متاح حاليًا.");
  expect(loadCode).toHaveBeenCalledTimes(1);
  expect(await codes.load(scope, { retry: true })).toMatch(CODE);
});

test("a code that arrives after the sign-out is dropped and leaves no error behind", async () => {
  const { scope } = await signIn();
  const codes = open();
  // Not awaited, so that the session is cleared while the load is still under way.
  const late = codes.load(scope);
  void clearAuthSessionAsync();
  await expect(late).rejects.toThrow();
  // The failure isn't remembered, because the load no longer belongs to the current session.
  expect(codes.peek(scope)).toEqual({ code: "", error: "" });
  expect(await storage.getItem(referralStorageKey(scope))).toBeNull();
  await expect(codes.load("unbound")).rejects.toThrow("تعذر تحديد الحساب.");
});
