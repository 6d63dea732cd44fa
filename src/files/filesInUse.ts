interface Holding {
  holders: number;
  onUnused?: () => void | Promise<void>;
}

const holdings = new Map<string, Holding>();

/**
 * Keeps the storage maintenance away from a file until the returned release is called.
 * `onUnused` runs after the last release; the action of the first holder counts.
 */
export function retainLocalFile(uri: string, onUnused?: () => void | Promise<void>): () => Promise<void> {
  const holding = holdings.get(uri) ?? { holders: 0, onUnused };
  holdings.set(uri, holding);
  holding.holders += 1;

  let released = false;
  return async () => {
    if (released) return;
    released = true;
    holding.holders -= 1;
    if (holding.holders > 0) return;
    holdings.delete(uri);
    await holding.onUnused?.();
  };
}

export function localFileInUse(uri: string): boolean {
  return holdings.has(uri);
}
