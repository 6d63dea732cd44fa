/*
 * Tests the status of ordered lyrics on fake timers, first as time passes for one order, then for
 * orders in different states.
 */
import { act, renderHook } from "@testing-library/react";
import type { SentOrder } from "./orders/orderReference";
import { useImprovement } from "./useImprovement";

test("a song waits a limited time for its better lyrics, and not for unconfirmed ones", () => {
  jest.useFakeTimers();
  const processing = { orderId: "ma_1", status: "processing", sentAt: Date.now() };
  const { result, rerender } = renderHook((order: SentOrder | null) => useImprovement(order), {
    initialProps: processing as SentOrder | null,
  });
  expect(result.current).toBe("awaited");
  act(() => void jest.advanceTimersByTime(180_000));
  expect(result.current).toBe("open");

  // The clock now stands at the first order's limit. Without a new sentAt, the first case below
  // would be late and give "open", and the next two couldn't show that their own change is the
  // cause.
  const sentAt = Date.now();
  for (const [order, improvement] of [
    [{ ...processing, sentAt }, "awaited"],
    [{ ...processing, sentAt, isUnconfirmed: true }, "open"],
    [{ ...processing, sentAt, status: "review" }, "open"],
    [{ ...processing, sentAt, status: "success" }, "ready"],
    [{ ...processing, sentAt, status: "refunded" }, "failed"],
    [null, null],
  ] as const) {
    rerender(order);
    expect(result.current).toBe(improvement);
  }
  jest.useRealTimers();
});
