import { Alert } from "react-native";
import { DEFAULT_BUTTONS, type ShowAlert } from "./alertTypes";

export type { AlertButton, AlertOptions } from "./alertTypes";

export const showAlert: ShowAlert = (title, message, buttons = DEFAULT_BUTTONS, options) => {
  Alert.alert(title, message, buttons, options);
};
