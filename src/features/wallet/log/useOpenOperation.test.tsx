/*
 * Checks that an open receipt follows the live list and that a late failure stays silent. Both
 * cases rely on the test records having the same uid and ref, by which the hook recognizes an
 * operation whose status has changed.
 */
import { act, renderHook } from "@testing-library/react";
import { alertQueue } from "../../../platform/alert";
import { normalizeServerOperation } from "../../../services/operations/ledger";
import { useOpenOperation } from "./useOpenOperation";

const operation = (status: string) => normalizeServerOperation({ uid: "a", ref: "R1", status });
const pending = operation("pending");

it("the open receipt shows a status that changes meanwhile", () => {
  const { result, rerender } = renderHook(useOpenOperation, {
    initialProps: { items: [pending], refreshItem: jest.fn() },
  });
  act(() => result.current.setOpenOperation(pending));
  rerender({ items: [operation("success")], refreshItem: jest.fn() });
  expect(result.current.openOperation?.status).toBe("success");
  // Once the operation has dropped out of the list, the receipt keeps the record it was opened
  // with.
  rerender({ items: [], refreshItem: jest.fn() });
  expect(result.current.openOperation).not.toBeNull();
});

it("a check that fails after the agent has left the log shows no error", async () => {
  const refreshItem = jest.fn(async () => Promise.reject(new Error("late")));
  const { result, unmount } = renderHook(useOpenOperation, {
    initialProps: { items: [pending], refreshItem },
  });
  act(() => result.current.reread(pending));
  unmount();
  // Lets the rejected promise run its handlers before the alerts are read; otherwise the check
  // would pass too early.
  await act(async () => undefined);
  expect(refreshItem).toHaveBeenCalled();
  expect(alertQueue.snapshot().alerts).toEqual([]);
});
