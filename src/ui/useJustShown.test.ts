/*
 * Checks with fake timers and captured listeners that `useJustShown` is true for 600 ms after a
 * new value, or after an event that changes what is under the finger, and stays false for an empty
 * value.
 */
import { act, renderHook } from "@testing-library/react";
import { AppState } from "react-native";
import * as keyboard from "../platform/keyboard";
import { tellUncovered } from "./uncovering";
import { useJustShown } from "./useJustShown";

jest.unmock("./useJustShown");
jest.useFakeTimers();

const pass = (time: number) => act(() => jest.advanceTimersByTime(time));

test("whatever takes a price's place is new, also the same price once more, and so is all after a return to the app, a closed sheet or a move with the keyboard", () => {
  let returnToApp: (state: "active") => void = () => undefined;
  const moves: (() => void)[] = [];
  for (const [index, name] of (["onKeyboardShow", "onKeyboardHide"] as const).entries()) {
    jest.spyOn(keyboard, name).mockImplementation((listener) => {
      // The hook subscribes again for each new value, so the newest listener replaces the one
      // before.
      moves[index] = () => listener({ screenY: 400 });
      return () => undefined;
    });
  }
  jest.spyOn(AppState, "addEventListener").mockImplementation((_event, listener) => {
    returnToApp = listener;
    return { remove: () => undefined };
  });
  const { result, rerender } = renderHook(useJustShown, { initialProps: "" });
  expect(result.current).toBe(false);

  // The empty step clears what was seen; that is why the second "b" counts as new.
  for (const price of ["a", "b", "", "b"]) {
    rerender(price);
    expect(result.current).toBe(price !== "");
    pass(599);
    expect(result.current).toBe(price !== "");
    pass(1);
    expect(result.current).toBe(false);
  }
  // "b" is still the value here; with an empty one the hook would listen to nothing.
  for (const come of [() => returnToApp("active"), tellUncovered, ...moves]) {
    act(come);
    expect(result.current).toBe(true);
    pass(600);
    expect(result.current).toBe(false);
  }
});
