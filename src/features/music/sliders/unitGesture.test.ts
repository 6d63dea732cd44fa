/*
 * Runs the gesture hook without the component and plays touches by calling its responder handlers.
 * The slider is 200 wide and starts at 0.5, so x divided by 200 is the expected fraction before
 * rounding.
 */
import { act, renderHook } from "@testing-library/react";
import type { GestureResponderEvent, LayoutChangeEvent } from "react-native";
import { useUnitGesture } from "./useUnitGesture";

const WIDTH = 200;
const at = (x: number) =>
  ({ nativeEvent: { locationX: x, pageX: x, pageY: 0 } }) as unknown as GestureResponderEvent;

function showSlider() {
  const onChange = jest.fn();
  const onInteractionStart = jest.fn();
  const props = { value: 0.5, interactionKey: "V6", disabled: false, onChange, onInteractionStart };
  const { result, rerender } = renderHook(useUnitGesture, { initialProps: props });
  // The hook needs the width before the first touch, to turn a position into a fraction.
  result.current.drag.onLayout({ nativeEvent: { layout: { width: WIDTH } } } as LayoutChangeEvent);
  return {
    onChange,
    onInteractionStart,
    draft: () => result.current.draft,
    change: (changed: Partial<typeof props>) => rerender({ ...props, ...changed }),
    // Touches the middle, then moves to x. Each event has its own act, so that the next handler
    // comes from a fresh render and sees the gesture that has already begun.
    pressTo(x: number) {
      act(() => void result.current.drag.onStartShouldSetResponderCapture(at(100)));
      act(() => void result.current.drag.onResponderGrant(at(100)));
      act(() => result.current.drag.onResponderMove(at(x)));
    },
    release: (x: number) => act(() => result.current.drag.onResponderRelease(at(x))),
  };
}

test("a slider changes its value when the finger is lifted", () => {
  const slider = showSlider();
  slider.pressTo(151);
  // 151 / 200 is 0.755, which is rounded to 76 of 100 steps.
  expect(slider.draft()).toBe(0.76);
  expect(slider.onChange).not.toHaveBeenCalled();
  slider.release(150);
  expect(slider.draft()).toBeNull();
  // The position of the release counts, not the last draft of 0.76.
  expect(slider.onChange.mock.calls).toEqual([[0.75]]);
  expect(slider.onInteractionStart).toHaveBeenCalledTimes(1);
});

test.each([{ interactionKey: "V6_MINI" }, { value: 0.4 }, { disabled: true }])(
  "a gesture is dropped when %j changes the slider meanwhile",
  (changed) => {
    const slider = showSlider();
    slider.pressTo(150);
    slider.change(changed);
    expect(slider.draft()).toBeNull();
    slider.release(150);
    expect(slider.onChange).not.toHaveBeenCalled();

    // The release ended the dropped gesture, so with the first props back, a new one counts again.
    slider.change({});
    slider.pressTo(50);
    slider.release(50);
    expect(slider.onChange.mock.calls).toEqual([[0.25]]);
  },
);
