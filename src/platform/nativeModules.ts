import { requireOptionalNativeModule } from "expo";
import { findOwnModule, type OwnModules } from "./native/ownModules";

/** The native module that is installed under the name, which may lack single methods, else our own, else null. */
export function getNativeModule<Name extends keyof OwnModules>(name: Name): OwnModules[Name] | null {
  return requireOptionalNativeModule<OwnModules[Name]>(name) ?? findOwnModule(name);
}

interface EventSource {
  addListener(event: string, listener: (payload: unknown) => void): { remove(): void };
}

/** Does nothing if the module has no events. */
export function onNativeEvent(
  module: object,
  event: string,
  listener: (payload: unknown) => void,
): () => void {
  if (!("addListener" in module)) return () => undefined;
  const subscription = (module as EventSource).addListener(event, listener);
  return () => subscription.remove();
}
