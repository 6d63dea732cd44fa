/** State that outlives a screen. React reads it with `useSyncExternalStore(store.subscribe, store.snapshot)`. */
export interface Store<State> {
  snapshot: () => State;
  subscribe: (listener: () => void) => () => void;
  /** Takes effect at once, so that the next line already reads the new state. */
  update: (patch: Partial<State>) => void;
}

export function createStore<State extends object>(initial: State): Store<State> {
  let state = initial;
  const listeners = new Set<() => void>();

  return {
    snapshot: () => state,
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    update(patch) {
      state = { ...state, ...patch };
      for (const listener of [...listeners]) listener();
    },
  };
}
