import { BackHandler } from "react-native";

/** The listener registered last is asked first; true means that it dealt with the press. */
export function onHardwareBack(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener("hardwareBackPress", listener);
  return () => subscription.remove();
}
