import { foldTelecomText, foldTogether } from "./foldText";
import type { TelecomPackage } from "./packageCatalog";
import { rememberByPackage } from "./rememberByPackage";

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

const packageWords = rememberByPackage((pkg, categoryTitle: string) =>
  foldTogether(pkg.name, pkg.details, pkg.price, pkg.target_tech, pkg.target_account, categoryTitle),
);

/** The test for one search text; a package matches when it holds every word, in any order. */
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
