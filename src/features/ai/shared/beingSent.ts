import { useSyncExternalStore } from "react";
import { createStore } from "../../../lib/store";

/**
 * Names what is on its way to the server. It goes on when its studio is left; until the server has answered, that it
 * doesn't know an order says nothing.
 */
export function createBeingSent() {
  const store = createStore<{ names: readonly string[] }>({ names: [] });
  const others = (name: string) => store.snapshot().names.filter((other) => other !== name);
  return {
    subscribe: store.subscribe,
    names: () => store.snapshot().names,
    has: (name: string) => store.snapshot().names.includes(name),
    add: (name: string) => store.update({ names: [...others(name), name] }),
    delete: (name: string) => store.update({ names: others(name) }),
  };
}

export const useBeingSent = ({ subscribe, names }: ReturnType<typeof createBeingSent>) =>
  useSyncExternalStore(subscribe, names);
