import type { TelecomPackage } from "./packageCatalog";

/**
 * Reads each package once as long as the context stays the same: a typed letter or a pressed chip asks about
 * thousands of packages within one frame.
 */
export function rememberByPackage<Context, Result>(
  read: (pkg: TelecomPackage, context: Context) => Result,
): (pkg: TelecomPackage, context: Context) => Result {
  const known = new WeakMap<TelecomPackage, { context: Context; result: Result }>();
  return (pkg, context) => {
    const earlier = known.get(pkg);
    if (earlier && earlier.context === context) return earlier.result;
    const result = read(pkg, context);
    known.set(pkg, { context, result });
    return result;
  };
}
