import type { MeasurableView } from "./focusedFieldTypes";

/** The focused text field. It is the same object as long as the field keeps the focus. */
export function focusedField(): MeasurableView | null {
  const element = document.activeElement;
  // React Native for the browser adds `measureInWindow` to its own text fields.
  return element && "measureInWindow" in element ? (element as Element & MeasurableView) : null;
}
