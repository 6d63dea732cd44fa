import { useSyncExternalStore } from "react";
import { createStore } from "../../../lib/store";

/**
 * Lists the orders that are being sent, also after their studio was closed. If the server doesn't know such an order,
 * that proves nothing: the request may still be on its way.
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
