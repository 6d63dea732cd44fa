import type { Values } from "../../../lib/values";
import { foldTelecomText, foldTogether } from "./foldText";

/** Words that mean the same to who searches; the keys stand in folded form. */
const SYNONYMS: readonly (readonly [string, string])[] = [
  ["نت", "انترنت"],
  ["انترنت", "نت"],
  ["فورجي", "4g"],
  ["4g", "فورجي"],
  ["مسبق", "prepaid"],
  ["فوتره", "postpaid"],
  ["فاتوره", "postpaid"],
];

/** Every variant as its words. Each comes from the text as typed, so that replacements never chain. */
function searchVariants(searchText: string): string[][] {
  const typed = foldTelecomText(searchText);
  const variants = SYNONYMS.filter(([word]) => typed.includes(word)).map(([word, synonym]) =>
    typed.replaceAll(word, synonym),
  );
  return [typed, ...variants].filter(Boolean).map((variant) => variant.split(/\s+/));
}

const foldedPackages = new WeakMap<object, { categoryTitle: string; words: string }>();

/** Kept for each package, since every typed letter searches thousands of them. */
function packageWords(pkg: Values, categoryTitle: string): string {
  const kept = foldedPackages.get(pkg);
  if (kept?.categoryTitle === categoryTitle) return kept.words;
  const { name, details, price, target_tech, target_account } = pkg;
  const words = foldTogether(name, details, price, target_tech, target_account, categoryTitle);
  foldedPackages.set(pkg, { categoryTitle, words });
  return words;
}

/** The test for one search text; a package matches when it holds every word, in any order. */
export function createPackageSearch(searchText: string): (pkg: Values, categoryTitle?: string) => boolean {
  const variants = searchVariants(searchText);
  return (pkg, categoryTitle = "") => {
    const words = packageWords(pkg, categoryTitle);
    return variants.some((variant) => variant.every((word) => words.includes(word)));
  };
}

export function packageMatchesSearch(pkg: Values, categoryTitle = "", searchText = ""): boolean {
  return createPackageSearch(searchText)(pkg, categoryTitle);
}
