import { useSyncExternalStore } from "react";
import { createStore } from "../../../lib/store";

/**
 * Lists the orders that are being sent, also after their studio was closed. Until the server has replied, it may not know
 * such an order yet, which proves nothing.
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
