import { BackHandler } from "react-native";

/** The newest listener is called first. It returns true if it has handled the press. */
export function onHardwareBack(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener("hardwareBackPress", listener);
  return () => subscription.remove();
}
