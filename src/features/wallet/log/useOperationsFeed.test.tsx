/*
 * Follows the feed through first load, refresh, change of account and failure, with the network
 * call replaced by a mock. The ledger keeps operations outside the hook, so the cases use separate
 * account ids and don't find each other's data.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { API } from "../../../services/api";
import { ensureOperationsForUser } from "../../../services/operations/ledger";
import { useOperationsFeed } from "./useOperationsFeed";

const listOf = (...uids: string[]) => ({
  success: true,
  items: uids.map((uid) => ({ uid, ts: "2025-03-04 21:05:09" })),
  summary: { count: uids.length },
});

let financeReport: jest.SpyInstance;
beforeEach(() => {
  // The default answer; the cases override it for single calls or for the next account.
  financeReport = jest.spyOn(API, "financeReport").mockResolvedValue(listOf("a"));
});

it("loads an account's operations once, keeps them if the balance changes, and never shows them to the next account", async () => {
  const frames: { account?: string | number; uids: string[] }[] = [];
  const { result, rerender } = renderHook(
    ({ user }) => {
      const feed = useOperationsFeed(user);
      // Records what each render returned, including frames that are replaced at once, which
      // result.current would no longer show.
      frames.push({ account: user.unique_id, uids: feed.items.map((item) => item.uid) });
      return feed;
    },
    { initialProps: { user: { unique_id: "feed-1", balance: 10 } } },
  );
  expect(result.current.initialLoading).toBe(true);
  await waitFor(() => expect(result.current.initialLoading).toBe(false));
  expect(result.current.items).toHaveLength(1);

  // A new user object with the same id: just the balance differs, so nothing is loaded again.
  rerender({ user: { unique_id: "feed-1", balance: 5 } });
  expect(result.current.initialLoading).toBe(false);
  expect(financeReport).toHaveBeenCalledTimes(1);

  let finishRefresh = (_: object) => {};
  // Holds the refresh of the first account open until finishRefresh is called, so that it ends
  // after the account has changed.
  financeReport.mockReturnValueOnce(new Promise((resolve) => (finishRefresh = resolve)));
  let refreshed = Promise.resolve({});
  act(() => {
    refreshed = result.current.refresh();
  });
  expect(result.current.refreshing).toBe(true);

  // Set after the refresh has started, so that the second account's load gets "b".
  financeReport.mockResolvedValue(listOf("b"));
  rerender({ user: { unique_id: "feed-2", balance: 0 } });
  // The flags start afresh with the new account, although the old refresh is still running.
  expect(result.current).toMatchObject({ refreshing: false, initialLoading: true });
  await waitFor(() => expect(result.current.items).toHaveLength(1));
  await act(async () => {
    // The old account's answer arrives late and must not reach the second account's frames.
    finishRefresh(listOf("a", "c"));
    await refreshed;
  });
  const shown = frames.filter(({ account }) => account === "feed-2").flatMap(({ uids }) => uids);
  expect(new Set(shown)).toEqual(new Set(["b"]));
});

it("shows known operations in the first frame, and returns the error of a failed refresh", async () => {
  const user = { unique_id: "feed-3" };
  // Fills the ledger before the hook mounts, so the first frame has rows and needs no loading
  // state.
  await ensureOperationsForUser(user);
  const { result } = renderHook(() => useOperationsFeed(user));
  expect(result.current).toMatchObject({ initialLoading: false, items: [{ uid: "a" }] });

  financeReport.mockResolvedValueOnce({ success: false, error: "الخدمة متوقفة" });
  // The error goes to the caller, while the flag is cleared and the known rows stay.
  await act(() => expect(result.current.refresh()).rejects.toThrow("الخدمة متوقفة"));
  expect(result.current).toMatchObject({ refreshing: false, items: [{ uid: "a" }] });
});
