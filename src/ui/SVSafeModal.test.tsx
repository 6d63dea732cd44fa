import { fireEvent, render, screen } from "@testing-library/react";
import { Text } from "react-native";
import * as keyboard from "../platform/keyboard";
import { SVSafeModal, type SVSafeModalProps } from "./SVSafeModal";

jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, right: 0, bottom: 0, left: 0 }),
}));

function open(props: Partial<SVSafeModalProps>) {
  const onRequestClose = jest.fn();
  render(
    <SVSafeModal isDarkMode visible onRequestClose={onRequestClose} testID="layer" {...props}>
      <Text>المحتوى</Text>
    </SVSafeModal>,
  );
  // The browser's modal hears the back button once it has slid in.
  fireEvent.animationEnd(document.body.lastElementChild!.firstElementChild!);
  return {
    onRequestClose,
    tapBeside: () => {
      const backdrop = screen.getByTestId("layer").firstElementChild!;
      fireEvent.mouseDown(backdrop, { buttons: 1 });
      fireEvent.mouseUp(backdrop);
    },
    pressBack: () => fireEvent.keyUp(document, { key: "Escape" }),
  };
}

test("a tap beside the sheet and the back button ask to close it, and only the caller does", () => {
  const { onRequestClose, tapBeside, pressBack } = open({});
  tapBeside();
  pressBack();
  expect(onRequestClose).toHaveBeenCalledTimes(2);
  expect(screen.getByText("المحتوى")).toBeTruthy();
});

test("a sheet that must be answered ignores taps beside it but not the back button", () => {
  const { onRequestClose, tapBeside, pressBack } = open({ dismissOnBackdrop: false });
  tapBeside();
  expect(onRequestClose).not.toHaveBeenCalled();
  pressBack();
  expect(onRequestClose).toHaveBeenCalledTimes(1);
});

test("an open keyboard is hidden first where the caller wants it", () => {
  const isVisible = jest.spyOn(keyboard, "isKeyboardVisible").mockReturnValue(true);
  const dismiss = jest.spyOn(keyboard, "dismissKeyboard").mockImplementation(() => {
    isVisible.mockReturnValue(false);
    hide({ screenY: 800, height: 0 });
  });
  let hide: (frame: keyboard.KeyboardFrame) => void = () => undefined;
  jest.spyOn(keyboard, "onKeyboardHide").mockImplementation((listener) => {
    hide = listener;
    return () => undefined;
  });
  const { onRequestClose, pressBack } = open({ keyboardDismissFirst: true });
  pressBack();
  expect(dismiss).toHaveBeenCalledTimes(1);
  expect(onRequestClose).not.toHaveBeenCalled();
  pressBack();
  expect(onRequestClose).toHaveBeenCalledTimes(1);
});
