/*
 * Moves a fake clock to both sides of the 600 ms limit and checks when `useJustShown` turns false
 * again, for changed parts and for changes of the whole screen.
 */
import { act, renderHook } from "@testing-library/react";
import { onForeground } from "../platform/appState";
import { onKeyboardHide, onKeyboardShow } from "../platform/keyboard";
import { noteScreenChange, useJustShown } from "./justShown";

jest.unmock("./justShown");
jest.mock("../platform/appState", () => ({ SEEING_MS: 600, onForeground: jest.fn() }));
jest.mock("../platform/keyboard", () => ({ onKeyboardShow: jest.fn(), onKeyboardHide: jest.fn() }));
jest.useFakeTimers();

const pass = (time: number) => act(() => jest.advanceTimersByTime(time));

test("a price is new for 0.6 s after it has appeared, a sheet has closed, the keyboard has moved or the app has returned", () => {
  const { result, rerender } = renderHook(useJustShown, { initialProps: "" });
  expect(result.current).toBe(false);

  // The empty part between the two "b" makes the second one new again, although it was seen
  // before.
  for (const price of ["a", "b", "", "b"]) {
    rerender(price);
    expect(result.current).toBe(price !== "");
    pass(599);
    expect(result.current).toBe(price !== "");
    pass(1);
    expect(result.current).toBe(false);
  }
  // `justShown.ts` registers its listeners while it is imported, so the mocks already hold them
  // here.
  const comings = [onForeground, onKeyboardShow, onKeyboardHide].map(
    (listen) => jest.mocked(listen).mock.lastCall![0] as () => void,
  );
  for (const come of [noteScreenChange, ...comings]) {
    act(come);
    expect(result.current).toBe(true);
    pass(600);
    expect(result.current).toBe(false);
  }
});

test("if one of several parts disappears, the others still count as seen", () => {
  const { result, rerender } = renderHook(useJustShown, { initialProps: ["price", "outcome"] });
  pass(600);
  // No time passes between these drawings: "price" stays seen throughout, and only the outcome's
  // return counts as new.
  for (const [answered, isNew] of [
    [["price", ""], false],
    [["price", "outcome"], true],
  ] as const) {
    rerender([...answered]);
    expect(result.current).toBe(isNew);
  }
});
