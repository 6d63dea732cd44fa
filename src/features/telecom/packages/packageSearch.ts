import { foldTelecomText, foldTogether } from "./foldText";
import type { TelecomPackage } from "./packageCatalog";
import { rememberByPackage } from "./rememberByPackage";

/** Words with the same meaning in a search. The keys are folded. */
const SYNONYMS: readonly (readonly [string, string])[] = [
  ["نت", "انترنت"],
  ["انترنت", "نت"],
  ["فورجي", "4g"],
  ["4g", "فورجي"],
  ["مسبق", "prepaid"],
  ["فوتره", "postpaid"],
  ["فاتوره", "postpaid"],
];

/** The words of every variant. Each is made from the typed text, so that replacements never chain. */
function searchVariants(searchText: string): string[][] {
  const typed = foldTelecomText(searchText);
  const variants = SYNONYMS.filter(([word]) => typed.includes(word)).map(([word, synonym]) =>
    typed.replaceAll(word, synonym),
  );
  return [typed, ...variants].filter(Boolean).map((variant) => variant.split(/\s+/));
}

const packageWords = rememberByPackage((pkg, categoryTitle: string) =>
  foldTogether(pkg.name, pkg.details, pkg.price, pkg.target_tech, pkg.target_account, categoryTitle),
);

/** Returns the test for a search text. A package matches if it has every word, in any order. */
export function createPackageSearch(
  searchText: string,
): (pkg: TelecomPackage, categoryTitle?: string) => boolean {
  const variants = searchVariants(searchText);
  return (pkg, categoryTitle = "") => {
    const words = packageWords(pkg, categoryTitle);
    return variants.some((variant) => variant.every((word) => words.includes(word)));
  };
}

export function packageMatchesSearch(pkg: TelecomPackage, categoryTitle = "", searchText = ""): boolean {
  return createPackageSearch(searchText)(pkg, categoryTitle);
}
