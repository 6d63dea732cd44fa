import { TextInput } from "react-native";
import type { MeasurableView } from "./focusedFieldTypes";

/** After a drawing, a text field may still have its old text for so long. */
export const OLD_TEXT_MS = 200;

/** The focused text field. It is the same object as long as the field keeps the focus. */
export function focusedField(): MeasurableView | null {
  return TextInput.State.currentlyFocusedInput();
}
