/** Derives a costly result once from an object that never changes, and keeps it as long as the object is in use. */
export function oncePerObject<Source extends object, Result>(
  derive: (source: Source) => Result,
): (source: Source) => Result {
  const results = new WeakMap<Source, { result: Result }>();
  return (source) => {
    const known = results.get(source);
    if (known) return known.result;
    const result = derive(source);
    results.set(source, { result });
    return result;
  };
}
