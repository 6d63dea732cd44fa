type Listener = (payload: unknown) => void;

const listeners = new Map<string, Set<Listener>>();

/** The app-wide event bus. If a listener throws, the error is logged and the other listeners still run. */
export const appEvents = {
  emit(name: string, payload?: unknown): void {
    for (const listener of [...(listeners.get(name) ?? [])]) {
      try {
        listener(payload);
      } catch (error) {
        console.warn(`Listener of "${name}" failed:`, error);
      }
    }
  },

  /** Returns the unsubscribe function. */
  on(name: string, listener: Listener): () => void {
    const named = listeners.get(name) ?? new Set<Listener>();
    listeners.set(name, named.add(listener));
    return () => {
      named.delete(listener);
    };
  },
};
