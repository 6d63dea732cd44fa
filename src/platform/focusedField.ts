import { TextInput } from "react-native";
import type { MeasurableView } from "./focusedFieldTypes";

/** The focused text field. It is the same object as long as the field keeps the focus. */
export function focusedField(): MeasurableView | null {
  return TextInput.State.currentlyFocusedInput();
}
