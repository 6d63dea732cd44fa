/** Works like `Map.groupBy`, which Hermes doesn't have. */
export function groupBy<T>(list: readonly T[], keyOf: (entry: T) => string): Map<string, T[]> {
  const grouped = new Map<string, T[]>();
  for (const entry of list) {
    const key = keyOf(entry);
    const group = grouped.get(key);
    if (group) group.push(entry);
    else grouped.set(key, [entry]);
  }
  return grouped;
}
