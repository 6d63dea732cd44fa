/*
 * Counts the calls of `check` on fake timers to pin down when the hook asks about an order. A
 * shared helper renders the hook and returns the means to pass time and change its props.
 */
import { act, renderHook } from "@testing-library/react";
import { useAiMusicAssistantRecovery } from "./useAiMusicAssistantRecovery";

const order = { orderId: "ma_1", status: "processing", stage: "text" };

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function follow() {
  // Created once, outside draw, because a new function on each render would restart the effect and
  // its timer.
  const check = jest.fn(async () => undefined);
  const draw = (changes = {}) => ({ order, scope: "account:1", check, busy: "", ...changes });
  const { rerender } = renderHook(useAiMusicAssistantRecovery, { initialProps: draw() });
  return {
    check,
    // The async variant also lets promises settle, which the hook awaits before it plans the next
    // check.
    wait: (seconds: number) => act(() => jest.advanceTimersByTimeAsync(seconds * 1000)),
    show: (changes?: object) => rerender(draw(changes)),
  };
}

test("an order is checked three times per stage, even if each check makes the assistant busy", async () => {
  const { check, wait, show } = follow();
  for (const seconds of [15, 60, 110]) {
    check.mockClear();
    await wait(seconds - 1);
    expect(check).not.toHaveBeenCalled();
    await wait(1);
    expect(check).toHaveBeenCalledTimes(1);
    show({ busy: "check" });
    show();
  }
  await wait(1000);
  expect(check).toHaveBeenCalledTimes(1);

  // A new stage starts the count again, so 15 seconds are enough.
  show({ order: { ...order, stage: "done" } });
  await wait(15);
  expect(check).toHaveBeenCalledTimes(2);
});

test("other work delays a check, and an ended order isn't checked", async () => {
  const { check, wait, show } = follow();
  await wait(14);
  show({ busy: "quote" });
  await wait(100);
  show();
  // The wait starts over after the busy spell, so the earlier 14 seconds don't count.
  await wait(14);
  expect(check).not.toHaveBeenCalled();
  show({ order: { ...order, status: "review" } });
  await wait(1000);
  expect(check).not.toHaveBeenCalled();
});
