import type { View } from "react-native";

/** Whether a touch at that place of the screen hits the view, as it is drawn now. */
export function isTouchedAt(view: View, x: number, y: number): boolean {
  let isTouched = false;
  // Calls back at once. On Android, touches are measured from the top of the screen, but `getBoundingClientRect` from
  // below the status bar.
  view.measure((_x, _y, width, height, left, top) => {
    isTouched = x > left && x < left + width && y > top && y < top + height;
  });
  return isTouched;
}
