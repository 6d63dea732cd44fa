import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";

const ignore = () => undefined;

/** Keeps the screen on until the returned function is called. */
export function keepAwake(tag: string): () => void {
  const activated = activateKeepAwakeAsync(tag);
  activated.catch(ignore);
  return () => void activated.then(() => deactivateKeepAwake(tag)).catch(ignore);
}
