/*
 * Checks when `SVSafeModal` passes on a request to close and how it makes room for the keyboard,
 * with React Native for the browser. `open` renders a visible sheet and returns the mocked
 * `onRequestClose` with two ways to ask for closing. Fake timers step through the time in which a
 * new outcome can't be closed, and keyboard events are sent by calling the callbacks that the
 * sheet has registered.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { Text } from "react-native";
import * as keyboard from "../platform/keyboard";
import { SVSafeModal, type SVSafeModalProps } from "./SVSafeModal";

// The real hook throws without a provider above it, and `open` renders none.
jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, right: 0, bottom: 0, left: 0 }),
}));

// The delay of `justShown` is itself tested here, so the real module has to run.
jest.unmock("./justShown");
jest.useFakeTimers();

function open(props: Partial<SVSafeModalProps>) {
  const onRequestClose = jest.fn();
  render(
    <SVSafeModal label="ورقة" visible onRequestClose={onRequestClose} testID="layer" {...props}>
      <Text>المحتوى</Text>
    </SVSafeModal>,
  );
  // In the browser, a modal only reacts to the back button after it has slid in.
  fireEvent.animationEnd(document.body.lastElementChild!.firstElementChild!);
  return {
    onRequestClose,
    // The backdrop is the layer's first child. It listens to responder events and not to clicks,
    // so the tap is a mouse press and its release.
    tapBeside: () => {
      const backdrop = screen.getByTestId("layer").firstElementChild!;
      fireEvent.mouseDown(backdrop, { buttons: 1 });
      fireEvent.mouseUp(backdrop);
    },
    // In the browser, the modal takes Escape for the back button.
    pressBack: () => fireEvent.keyUp(document, { key: "Escape" }),
  };
}

test("a tap beside the sheet and the back button call onRequestClose, which alone can close it", () => {
  const { onRequestClose, tapBeside, pressBack } = open({});
  tapBeside();
  pressBack();
  expect(onRequestClose).toHaveBeenCalledTimes(2);
  // The mock doesn't change `visible`, so the content must still be there.
  expect(screen.getByText("المحتوى")).toBeTruthy();
});

test("a sheet that must be answered ignores taps beside it but not the back button", () => {
  const { onRequestClose, tapBeside, pressBack } = open({ dismissOnBackdrop: false });
  tapBeside();
  expect(onRequestClose).not.toHaveBeenCalled();
  pressBack();
  expect(onRequestClose).toHaveBeenCalledTimes(1);
});

test("an outcome can't be closed before the user could see it", () => {
  const { onRequestClose, tapBeside, pressBack } = open({ mustHaveSeen: "نجحت العملية" });
  act(() => jest.advanceTimersByTime(500));
  tapBeside();
  pressBack();
  expect(onRequestClose).not.toHaveBeenCalled();
  // Now 700 ms have passed. Together with the check at 500 ms, this sets the bounds: the wait must
  // be longer than 500 ms and over by 700 ms.
  act(() => jest.advanceTimersByTime(200));
  tapBeside();
  expect(onRequestClose).toHaveBeenCalledTimes(1);
});

test("with keyboardDismissFirst, the back button hides an open keyboard first", () => {
  // The keyboard counts as open until `dismissKeyboard` is called, which flips this mock. So the
  // second press finds it closed and reaches `onRequestClose`.
  const isVisible = jest.spyOn(keyboard, "isKeyboardVisible").mockReturnValue(true);
  const dismiss = jest
    .spyOn(keyboard, "dismissKeyboard")
    .mockImplementation(() => void isVisible.mockReturnValue(false));
  const { onRequestClose, pressBack } = open({ keyboardDismissFirst: true });
  pressBack();
  expect(dismiss).toHaveBeenCalledTimes(1);
  expect(onRequestClose).not.toHaveBeenCalled();
  pressBack();
  expect(onRequestClose).toHaveBeenCalledTimes(1);
});

test("the sheet is above the keyboard, and at the bottom again once the keyboard has closed", () => {
  // The spies must exist before `open`, because the sheet subscribes in an effect as it is
  // rendered.
  const show = jest.spyOn(keyboard, "onKeyboardShow");
  const hide = jest.spyOn(keyboard, "onKeyboardHide");
  open({});
  const layer = screen.getByTestId("layer");
  const room = () => getComputedStyle(layer).paddingBottom;
  // React Native for the browser calls this once an element has a size. In jsdom, elements never get one.
  const { __reactLayoutHandler: onLayout } = layer as unknown as { __reactLayoutHandler: Function };
  act(() => onLayout({ nativeEvent: { layout: { height: 892 } } }));

  // The layer is 892 high and the keyboard starts at 592, so it covers 892 - 592 = 300.
  act(() => show.mock.lastCall![0]({ screenY: 592 }));
  expect(room()).toBe("300px");
  // When the keyboard closes, Android reports the height without the system's bars.
  act(() => hide.mock.lastCall![0]({ screenY: 820 }));
  // On hiding, the sheet ignores the reported frame and takes `Infinity` as the keyboard's top,
  // which gives `Math.max(0, -Infinity)`, so 0. Using the 820 would leave a gap of 72.
  expect(room()).toBe("0px");
});
