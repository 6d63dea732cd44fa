import { fireEvent, render, screen } from "@testing-library/react";
import type { PressableProps } from "react-native";
import { SVPressable } from "./SVPressable";

jest.unmock("./justShown");
// On a phone, lifting the finger counts as a press even if the control was disabled under it.
jest.mock("react-native-web/dist/exports/Pressable", () => ({
  __esModule: true,
  default: ({ onPress }: PressableProps) => <button onClick={(event) => onPress?.(event as never)} />,
}));

test("lifting the finger doesn't pay a price that has appeared under it", () => {
  const onPress = jest.fn();
  const { rerender } = render(<SVPressable onPress={onPress} />);
  fireEvent.click(screen.getByRole("button"));
  expect(onPress).toHaveBeenCalledTimes(1);

  rerender(<SVPressable mustHaveSeen="1,020" onPress={onPress} />);
  fireEvent.click(screen.getByRole("button"));
  expect(onPress).toHaveBeenCalledTimes(1);
});
