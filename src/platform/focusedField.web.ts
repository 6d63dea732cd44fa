import type { MeasurableView } from "./focusedFieldTypes";

/** The text field that has focus now, the same object as long as it keeps it. */
export function focusedField(): MeasurableView | null {
  const element = document.activeElement;
  // React Native for the browser gives its own text fields the phone's way of measuring.
  return element && "measureInWindow" in element ? (element as Element & MeasurableView) : null;
}
