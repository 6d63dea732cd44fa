/*
 * Checks how queued alerts behave on screen: their order, the wait before they accept an answer,
 * the ways to cancel them, their layout when space is short, and their theme. The tests open
 * alerts with `showAlert` and then act as a user would, through buttons, the back key or a tap
 * beside the card. Time is faked, so it moves only when a test calls `pass`.
 */
import { act, fireEvent, screen } from "@testing-library/react";
import { raiseAlerts, showAlert } from "../../platform/alert";
import { onHardwareBack } from "../../platform/back";
import { SV_COLOR } from "../../ui";
import { appTheme } from "../../ui/appTheme";

// The tests measure the wait that this module provides, so they need the real one.
jest.unmock("../../ui/justShown");
jest.useFakeTimers();

/**
 * The asynchronous `act` also lets promises settle and React redraw before the next step.
 */
const pass = (time: number) => act(async () => jest.advanceTimersByTime(time));
const press = (name: string) => fireEvent.click(screen.getByRole("button", { name }));
const pressBack = () => fireEvent.keyUp(document.body, { key: "Escape" });
/**
 * The layer beside the card claims the touch when it starts and reacts when it is released, so
 * both events are needed. `getByTestId` throws if the open alert has no such layer.
 */
const tapBeside = () => {
  const beside = screen.getByTestId("beside-alert");
  fireEvent.mouseDown(beside, { buttons: 1 });
  fireEvent.mouseUp(beside);
};
/**
 * `queryAllByRole` gives an empty list when nothing is found, so `[]` can stand for "no alert is
 * open".
 */
const titles = () => screen.queryAllByRole("heading").map(({ textContent }) => textContent);

test("alerts are shown one after the other, and each ignores presses for its first 0.6 s", async () => {
  const answers: string[] = [];
  const answer = (text: string) => ({ text, onPress: () => answers.push(text) });
  act(() => {
    showAlert("تم التحويل", "إلى سالم", [answer("تم")]);
    showAlert("طلب سابق", "أيهما تقصد؟", [answer("جديد"), { ...answer("السابق"), about: "60 شدة" }]);
  });
  expect(titles()).toEqual(["تم التحويل"]);
  // The presses at 0 ms and 599 ms must be lost. Only the one at 600 ms counts.
  press("تم");
  await pass(599);
  press("تم");
  expect(answers).toEqual([]);
  await pass(1);
  press("تم");

  expect(titles()).toEqual(["طلب سابق"]);
  expect(screen.getByText("60 شدة")).toBeTruthy();
  press("جديد");
  await pass(300);
  // Raising the alerts opens the window again, which restarts the wait. The next press comes 899
  // ms after the alert first appeared but only 599 ms after it was raised, so it is still ignored.
  act(() => raiseAlerts());
  await pass(599);
  press("جديد");
  await pass(1);
  press("السابق");
  expect(answers).toEqual(["تم", "السابق"]);
  expect(titles()).toEqual([]);
});

test("the back button cancels an alert, and does nothing else while one is shown", async () => {
  const onBack = jest.fn(() => true);
  const stopListening = onHardwareBack(onBack);
  const onCancel = jest.fn();
  const onDismiss = jest.fn();
  act(() => {
    showAlert("حذف؟", "", [{ text: "حذف" }, { text: "إلغاء", style: "cancel", onPress: onCancel }]);
    showAlert("عرض", "", undefined, { cancelable: true, onDismiss });
    showAlert("تم التنفيذ");
  });
  // The first alert has only just appeared, so this press is ignored, yet it must not reach
  // `onBack` either.
  pressBack();
  expect(onCancel).not.toHaveBeenCalled();
  for (const title of ["حذف؟", "عرض", "تم التنفيذ"]) {
    expect(titles()).toEqual([title]);
    await pass(600);
    pressBack();
  }
  // The last alert has no cancelling button and isn't cancelable, so the back button leaves it
  // open.
  expect(titles()).toEqual(["تم التنفيذ"]);
  expect([onCancel, onDismiss].map((listener) => listener.mock.calls.length)).toEqual([1, 1]);
  expect(onBack).not.toHaveBeenCalled();
  stopListening();
});

test("if the first order and its button have no room above the other buttons, they all scroll together", async () => {
  act(() =>
    showAlert("طلب سابق", "", [
      { text: "متابعة السابق", about: "باقة" },
      { text: "رجوع", style: "cancel" },
    ]),
  );
  // The text lies directly in the box of its order. From there the scroll view is two levels up,
  // past its content container.
  const order = screen.getByText("باقة").parentElement!;
  const scroller = order.parentElement!.parentElement!;
  // React Native for the browser calls this once an element has a size. In jsdom, elements never get one.
  const setHeight = (element: Element, height: number) => {
    const { __reactLayoutHandler: onLayout } = element as unknown as { __reactLayoutHandler: Function };
    act(() => onLayout({ nativeEvent: { layout: { height } } }));
  };
  const isScrolled = () => scroller.contains(screen.getByText("رجوع"));
  // An order of 200 fits exactly into a height of 200, so the other buttons stay outside. At 199
  // it no longer fits, and they move into the scroll view.
  setHeight(order, 200);
  setHeight(scroller, 200);
  expect(isScrolled()).toBe(false);
  setHeight(scroller, 199);
  expect(isScrolled()).toBe(true);
  await pass(600);
  press("رجوع");
});

test("a tap beside an alert that can be closed counts as its cancelling button", async () => {
  const onCancel = jest.fn();
  act(() => {
    showAlert("حذف؟", "", [{ text: "إلغاء", style: "cancel" }]);
    showAlert("تفعيل؟", "", [{ text: "ليس الآن", style: "cancel", onPress: onCancel }], { cancelable: true });
  });
  expect(screen.queryByTestId("beside-alert")).toBeNull();
  await pass(600);
  press("إلغاء");
  // This tap lands on the second alert at the moment it appears, so it must not close it.
  tapBeside();
  expect(titles()).toEqual(["تفعيل؟"]);
  await pass(600);
  tapBeside();
  expect(titles()).toEqual([]);
  expect(onCancel).toHaveBeenCalledTimes(1);
});

test("an alert has the theme of the app", () => {
  act(() => {
    appTheme.update({ isDarkMode: false });
    showAlert("تم التنفيذ");
  });
  // Setting the colours on a spare element turns them into the notation that `getComputedStyle`
  // reports, so the strings can be compared.
  const { style } = document.createElement("p");
  style.backgroundColor = SV_COLOR.light.surface;
  style.color = SV_COLOR.light.text;
  expect(getComputedStyle(screen.getByRole("alertdialog")).backgroundColor).toBe(style.backgroundColor);
  expect(getComputedStyle(screen.getByRole("heading")).color).toBe(style.color);
  // The theme store is shared and outlives the test, so light mode must not be left on.
  act(() => appTheme.update({ isDarkMode: true }));
});
