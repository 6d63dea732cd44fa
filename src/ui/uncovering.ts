const listeners = new Set<() => void>();

/** A sheet or an alert has closed: the second half of a double press on it would hit what lay under it. */
export function tellUncovered(): void {
  for (const listener of [...listeners]) listener();
}

export function onUncovered(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
