/**
 * Compares texts by a language's order. On Android `localeCompare` makes a new collator for each pair, which freezes long
 * lists.
 */
export function textOrder(
  language: string,
  options?: Intl.CollatorOptions,
): (one: string, other: string) => number {
  let collator: Intl.Collator | undefined;
  return (one, other) => {
    collator ??= new Intl.Collator(language, options);
    return collator.compare(one, other);
  };
}
