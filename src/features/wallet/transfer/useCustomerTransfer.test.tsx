/*
 * Drives the transfer hook against the sandbox services, with a real controller and real storage.
 * Most tests follow one path: sign in, wait for the form, preview, confirm, let the sandbox settle
 * the transfer, and return to the app so that the hook asks for the outcome. The last one changes
 * the account while the hook stays mounted, because state left from the earlier account must not
 * appear even for one render.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { storage } from "../../../platform/storage";
import { ensureOperationsForUser, getOperationsSnapshotForUser } from "../../../services/operations/ledger";
import { subscribeOperationsMutations } from "../../../services/operations/mutations";
import { getAccountScope } from "../../../services/session/accountScope";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../services/testing/sandbox";
import { transferStorageKey } from "./pendingTransfer";
import { useCustomerTransfer } from "./useCustomerTransfer";

/**
 * The wider prop type lets a later rerender pass a user that has only a phone.
 */
function openScreen(account: SandboxAccount | null) {
  return renderHook(({ user }) => useCustomerTransfer(user), {
    initialProps: { user: account as Partial<SandboxAccount> | null },
  });
}

/**
 * The hook checks the outcome when the app comes to the foreground, which this event stands for.
 * The async `act` lets the updates that follow reach React before the test goes on.
 */
const returnToApp = () => act(async () => void document.dispatchEvent(new Event("visibilitychange")));

it("checks the outcome on the return to the app, and then refreshes the log", async () => {
  const account = await signInToSandbox();
  const { result } = openScreen(account);
  await waitFor(() => expect(result.current.phase).toBe("form"));
  await act(async () => result.current.controller?.preview("202", "1500"));
  await act(async () => result.current.controller?.confirm());
  expect(result.current.phase).toBe("pending");

  // Listens only from here, after the confirmation, so the single expected call must come from the
  // settled outcome.
  const onMutation = jest.fn();
  const stopListening = subscribeOperationsMutations(onMutation);
  await sandboxControl("settle", { phone: account.phone });
  await returnToApp();
  await waitFor(() => expect(result.current.phase).toBe("completed"));
  stopListening();
  const { operationRef } = result.current.receipt ?? {};
  // Comparing the whole list of calls also catches a second notification for the same transfer.
  expect(onMutation.mock.calls).toEqual([[expect.objectContaining({ category: "wallet", operationRef })]]);
});

it("refreshes the log also if the transfer was not carried out", async () => {
  const account = await signInToSandbox();
  const { result } = openScreen(account);
  await waitFor(() => expect(result.current.phase).toBe("form"));
  await act(async () => result.current.controller?.preview("202", "1000"));
  await act(async () => result.current.controller?.confirm());
  const { items } = await ensureOperationsForUser(account);
  expect(items).toMatchObject([{ status: "pending", amount: 1000 }]);

  await sandboxControl("settle", { phone: account.phone, result: "failed" });
  await returnToApp();
  await waitFor(() => expect(result.current.phase).toBe("form"));
  const statuses = () => getOperationsSnapshotForUser(account).items.map(({ status }) => status);
  // The hook doesn't wait for its refresh of the log, so the form can be back before the entries
  // are.
  await waitFor(() => expect(statuses()).toEqual(["success", "failed"]));
});

it("never shows one account's transfer to the next, and is blocked without an account", async () => {
  const first = await signInToSandbox();
  // Stored before the screen opens, so the phase "pending" can only come from loading this record.
  await storage.setItem(transferStorageKey(getAccountScope(first)), '{"v":1,"statusToken":"a.b"}');
  const { result, rerender } = openScreen(first);
  await waitFor(() => expect(result.current).toMatchObject({ phase: "pending", busy: false }));

  rerender({ user: await signInToSandbox() });
  // Checked without waiting: the first account's state is still held by the hook at this point,
  // and only its scope keeps it from being returned.
  expect(result.current).toMatchObject({ phase: "loading", busy: true, error: "" });
  await waitFor(() => expect(result.current).toMatchObject({ phase: "form", busy: false, error: "" }));

  // A phone alone gives no persistent scope, so the hook answers during the render and there is
  // nothing to wait for.
  rerender({ user: { phone: first.phone } });
  const error = "يرجى تسجيل الدخول مجددًا للتحقق من هوية الحساب.";
  expect(result.current).toMatchObject({ phase: "blocked", busy: false, error, controller: null });
});
