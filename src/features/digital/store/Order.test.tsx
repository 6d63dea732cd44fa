/*
 * Tests the order row for two risks of buying or opening by mistake: a press that comes right
 * after a new outcome, and the text of an unconfirmed order.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { noteNewOutcome } from "../../../ui/justShown";
import { Order } from "./Order";

// The first test needs the real effect of noteNewOutcome on presses.
jest.unmock("../../../ui/justShown");
jest.useFakeTimers();

const onToggle = jest.fn();
const show = (order: { id: string; status: string }, shownId: string) =>
  render(<Order order={order} shownId={shownId} onToggle={onToggle} onInspect={jest.fn()} isBusy={false} />);

test("a press that was meant for the confirm button doesn't open an earlier order below the new outcome", () => {
  show({ id: "earlier", status: "completed" }, "new");
  act(noteNewOutcome);
  for (const [time, presses] of [
    [900, 0],
    [600, 1],
  ] as const) {
    // The times add up: the press 900 ms after the outcome is ignored, and the one at 1500 ms is
    // the first to reach onToggle.
    act(() => jest.advanceTimersByTime(time));
    fireEvent.click(screen.getByRole("button"));
    expect(onToggle).toHaveBeenCalledTimes(presses);
  }
});

test("an order whose confirmation hasn't reached the server is not called free of charge", () => {
  // Both ids are equal, so the order is expanded and its result text is rendered.
  const { container } = show({ id: "q", status: "quoted" }, "q");
  expect(container.textContent).toContain("بانتظار التأكيد");
  expect(container.textContent).toContain("الطلب قيد المتابعة. لا تعِد الشراء قبل التحقق.");
});
