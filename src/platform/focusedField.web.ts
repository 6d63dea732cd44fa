import type { MeasurableView } from "./focusedFieldTypes";

export const OLD_TEXT_MS = 0;

/** The focused text field. It is the same object as long as the field keeps the focus. */
export function focusedField(): MeasurableView | null {
  const element = document.activeElement;
  // React Native for the browser adds `measureInWindow` to its own text fields.
  return element && "measureInWindow" in element ? (element as Element & MeasurableView) : null;
}
