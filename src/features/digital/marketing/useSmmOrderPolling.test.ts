/*
 * Runs the hook on fake time and counts the refreshes in consecutive windows, while first another
 * field of the order and then its status change.
 */
import { act, renderHook } from "@testing-library/react";
import type { SmmOrder } from "./order";
import { useSmmOrderPolling } from "./useSmmOrderPolling";

const order = (fields: object): SmmOrder => ({ id: 1, status: "pending", ...fields });

test("an active order is refreshed less and less often, until its status changes", async () => {
  jest.useFakeTimers();
  const refreshOrder = jest.fn(async () => null);
  const { rerender } = renderHook(
    (shown: SmmOrder) => useSmmOrderPolling({ enabled: true, order: shown, refreshOrder }),
    { initialProps: order({}) },
  );
  // Clears only the counter, so the pauses run on between windows. The clock must be the async
  // one, as the hook sets its next timer after a promise settles.
  const countRefreshes = async (minutes: number) => {
    refreshOrder.mockClear();
    await act(() => jest.advanceTimersByTimeAsync(minutes * 60_000));
    return refreshOrder.mock.calls.length;
  };
  // Pauses of 20 s and 30 s give refreshes at 20 s and 50 s; the next is due at 95 s.
  expect(await countRefreshes(1)).toBe(2);
  // A newer copy with the same status doesn't restart the pauses.
  rerender(order({ delivered: 5 }));
  expect(await countRefreshes(60)).toBeLessThan(14);
  // The pause has reached its limit of 600 s by now, so an hour holds six.
  expect(await countRefreshes(60)).toBe(6);

  rerender(order({ status: "processing" }));
  expect(await countRefreshes(1)).toBe(2);
  rerender(order({ status: "completed" }));
  expect(await countRefreshes(60)).toBe(0);
  jest.useRealTimers();
});
