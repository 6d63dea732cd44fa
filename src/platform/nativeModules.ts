import { requireOptionalNativeModule } from "expo";
import { findOwnModule } from "./native/ownModules";

/** The native module that is installed under the name, else our own stand-in for it, else null. */
export function getNativeModule<T extends object>(name: string): T | null {
  return requireOptionalNativeModule<T>(name) ?? (findOwnModule(name) as T | null);
}

interface EventSource {
  addListener(event: string, listener: (payload: unknown) => void): { remove(): void };
}

/** A module that raises no events is listened to in vain. */
export function onNativeEvent(
  module: object,
  event: string,
  listener: (payload: unknown) => void,
): () => void {
  if (!("addListener" in module)) return () => undefined;
  const subscription = (module as EventSource).addListener(event, listener);
  return () => subscription.remove();
}
