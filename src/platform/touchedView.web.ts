import type { View } from "react-native";

/** Whether a touch at that place of the screen hits the view, as it is drawn now. */
export function isTouchedAt(view: View, x: number, y: number): boolean {
  const { left, right, top, bottom } = view.getBoundingClientRect();
  return x > left && x < right && y > top && y < bottom;
}
