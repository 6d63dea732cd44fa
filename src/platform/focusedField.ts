import { TextInput } from "react-native";
import type { MeasurableView } from "./focusedFieldTypes";

/** The text field that has focus now, the same object as long as it keeps it. */
export function focusedField(): MeasurableView | null {
  return TextInput.State.currentlyFocusedInput();
}
