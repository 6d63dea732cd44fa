/*
 * Drives the hook with a faked keyboard, focus and scroll view, and with measurements that wait
 * until a test releases them. The tests trigger an event, answer the views in the order in which
 * the hook needs them, then check the spacer or the scroll position. In all of them the frame
 * spans 100 to 800, the field 440 to 490, and the keyboard's top is at 524 − 24 = 500.
 */
import { act, renderHook } from "@testing-library/react";
import type { ScrollView, View } from "react-native";
import * as focus from "../platform/focusedField";
import * as keyboard from "../platform/keyboard";
import { useFieldReveal } from "./useFieldReveal";

jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 24, right: 0, bottom: 0, left: 0 }),
}));

type Measured = (x: number, y: number, width: number, height: number) => void;

/** A view whose measurements arrive when the test says so. */
function viewAt(top: number, height: number) {
  const waiting: Measured[] = [];
  return {
    measureInWindow: (callback: Measured) => void waiting.push(callback),
    // The queue is emptied first, so a callback runs once. The async `act` lets the hook ask for
    // its next measurement before the test goes on.
    answer: () => act(async () => waiting.splice(0).forEach((callback) => callback(0, top, 360, height))),
  };
}

function setUp() {
  let show: (frame: keyboard.KeyboardFrame) => void = () => undefined;
  let hide = show;
  jest.spyOn(keyboard, "onKeyboardShow").mockImplementation((listener) => {
    show = listener;
    return () => undefined;
  });
  jest.spyOn(keyboard, "onKeyboardHide").mockImplementation((listener) => {
    hide = listener;
    return () => undefined;
  });
  const frame = viewAt(100, 700);
  const field = viewAt(440, 50);
  const focused = jest.spyOn(focus, "focusedField").mockReturnValue(field);
  const scrollTo = jest.fn();
  const form = renderHook(() =>
    useFieldReveal({ current: frame as unknown as View }, { current: { scrollTo } as unknown as ScrollView }),
  );
  const keyboardFrame = { screenY: 524 };
  return {
    form,
    frame,
    field,
    focused,
    scrollTo,
    showKeyboard: () => act(async () => show(keyboardFrame)),
    hideKeyboard: () => act(async () => hide(keyboardFrame)),
  };
}

test("the focused field is scrolled clear of the keyboard", async () => {
  const { form, frame, field, scrollTo, showKeyboard, hideKeyboard } = setUp();
  form.result.current.onFieldFocus();
  form.result.current.onScroll(200);
  await showKeyboard();
  await frame.answer();
  await field.answer();
  // The frame reaches 800 − 500 = 300 points below the keyboard's top, and 28 are added.
  expect(form.result.current.spacer).toBe(328);
  // Moved up by 18, the field ends at 472, which is 28 above the keyboard: 200 + 18 = 218.
  expect(scrollTo).toHaveBeenCalledWith({ y: 218, animated: true });

  await hideKeyboard();
  expect(form.result.current.spacer).toBe(0);
});

test("a field that never reported its focus is left alone", async () => {
  const { form, frame, showKeyboard } = setUp();
  await showKeyboard();
  await frame.answer();
  expect(form.result.current.spacer).toBe(0);
});

test("a measurement that comes late changes nothing", async () => {
  const { form, frame, field, focused, scrollTo, showKeyboard, hideKeyboard } = setUp();
  form.result.current.onFieldFocus();

  await showKeyboard();
  // Hiding makes the pending run stale, so the frame's late answer sets no spacer.
  await hideKeyboard();
  await frame.answer();
  expect(form.result.current.spacer).toBe(0);

  await showKeyboard();
  await frame.answer();
  // This run is still the newest; the lost focus alone stops the scroll.
  focused.mockReturnValue(null);
  await field.answer();
  expect(scrollTo).not.toHaveBeenCalled();
});

// Without a keyboard the frame's bottom counts: 780 + 50 + 12 − 800 = 42. With one it is 560 + 50
// + 12 − 500 = 122. The last button would need 462, but the field's top is only 440 − 100 = 340
// below the frame's.
test.each([
  ["without a keyboard", false, 780, 42],
  ["above the keyboard", true, 560, 122],
  ["only so far that the focused field stays visible", true, 900, 340],
])("a button is scrolled into view %s", async (_how, hasKeyboard, top, shift) => {
  const { form, frame, field, focused, scrollTo, showKeyboard } = setUp();
  const button = viewAt(top, 50);
  if (hasKeyboard) await showKeyboard();
  else focused.mockReturnValue(null);
  form.result.current.keepVisible(button);
  for (const { answer } of [frame, button, field]) await answer();
  expect(scrollTo).toHaveBeenCalledWith({ y: shift, animated: true });
});
