/*
 * Checks when the operation log makes the hook ask for a new balance. The tests change the
 * sandbox's log, read it through the ledger, and count the calls of a mocked syncUserInfo; the
 * counts add up within a test.
 */
import { renderHook, waitFor } from "@testing-library/react";
import { refreshOperationsForUser, refreshSingleOperationForUser } from "../../services/operations/ledger";
import { notifyOperationsMutationFromResponse } from "../../services/operations/mutations";
import { sandboxControl, signInToSandbox } from "../../services/testing/sandbox";
import { useBalanceFromLog } from "./useBalanceFromLog";

it("refreshes the balance only if the log has another balance or a newly settled operation", async () => {
  const account = await signInToSandbox({ balance: 1000 });
  const { phone } = account;
  // Resolves to null and changes nothing, so the balance that the hook sees changes through
  // rerender alone.
  const syncUserInfo = jest.fn(async () => null);
  const { rerender } = renderHook(
    ({ balance }) => useBalanceFromLog({ isAuth: true, userInfo: { ...account, balance }, syncUserInfo }),
    { initialProps: { balance: 1000 } },
  );
  const operation = { amount: 300, status: "pending", target: "731112223" };
  await sandboxControl("operations", { phone, count: 1, operation });
  // The pending operation of 300 leaves 1000 - 300 = 700 in the log while the hook still has 1000,
  // so a refresh is due.
  const { items } = await refreshOperationsForUser(account);
  expect(syncUserInfo).toHaveBeenCalledTimes(1);

  // The first refresh had no result.
  await refreshOperationsForUser(account);
  expect(syncUserInfo).toHaveBeenCalledTimes(2);

  // Now both sides have 700, so reading the same log again adds no call.
  rerender({ balance: 700 });
  await refreshOperationsForUser(account);
  expect(syncUserInfo).toHaveBeenCalledTimes(2);

  // The operation goes from pending to failed, and this newly settled state causes the third call.
  await sandboxControl("operator", { phone, ref: items[0]?.ref, south: "failed" });
  await refreshSingleOperationForUser(account, items[0]!);
  await waitFor(() => expect(syncUserInfo).toHaveBeenCalledTimes(3));

  // Paid on this phone, so the payment's reply already had the new balance.
  rerender({ balance: 600 });
  await sandboxControl("operations", { phone, count: 1, operation: { amount: 100 } });
  await refreshOperationsForUser(account);
  expect(syncUserInfo).toHaveBeenCalledTimes(3);
});

it("refreshes the balance after a payment that the log doesn't contain", async () => {
  const account = await signInToSandbox({ balance: 1000 });
  const { phone } = account;
  const syncUserInfo = jest.fn(async () => null);
  await refreshOperationsForUser(account);
  renderHook(() => useBalanceFromLog({ isAuth: true, userInfo: { ...account }, syncUserInfo }));

  // The log can't be read as a report now, so the payment's notice has to cause the refresh
  // without it.
  await sandboxControl("fault", { phone, path: "/api/finance/report", kind: "html" });
  notifyOperationsMutationFromResponse("/api/ozmostore/execute", { success: true });
  await waitFor(() => expect(syncUserInfo).toHaveBeenCalledTimes(1));

  // An operation without a balance gives nothing to compare, and a refresh is expected all the
  // same.
  await sandboxControl("operations", { phone, count: 1, operation: { details: { balance_after: null } } });
  await refreshOperationsForUser(account);
  expect(syncUserInfo).toHaveBeenCalledTimes(2);
});
