import { Alert } from "react-native";
import { DEFAULT_BUTTONS, type ShowAlert } from "./alertTypes";
import { markDirection } from "./textDirection";

export type { AlertButton, AlertOptions } from "./alertTypes";

export const showAlert: ShowAlert = (title, message, buttons = DEFAULT_BUTTONS, options) => {
  Alert.alert(markDirection(title, "rtl"), message && markDirection(message, "rtl"), buttons, options);
};
