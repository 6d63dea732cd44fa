/*
 * Decides which packages suit a line and a chosen filter chip, and describes the chips themselves.
 * Each package is reduced to one technology, which is compared with the technologies of the
 * queried line and with those that the chip stands for; account types are compared separately and
 * first. The list and the order check can share the same rule, since every option may be left out.
 */
import { normalizeTelecomNetwork } from "../../../services/telecom/operators";
import { foldTogether } from "./foldText";
import { normalizeTechToken, textHas3g, textHas4g, textHasVolte, type PackageTech } from "./lineProfile";
import type { PackageCategory, TelecomPackage } from "./packageCatalog";
import { rememberByPackage } from "./rememberByPackage";

export type PackageFilter = "all" | "prepaid" | "postpaid" | "4g" | "3g" | "volte";
export type AccountLock = "prepaid" | "postpaid" | "none";

const CATEGORY_4G_VOLTE = "ym_4g_volte";
const CATEGORY_VOICE_SMS = "ym_voice_sms";

/**
 * Tries the sources from the most to the least explicit: the package's own technology field, then
 * its category, then the words in its texts.
 */
export const resolvePackageTech = rememberByPackage((pkg, category?: PackageCategory): PackageTech => {
  const categoryId = pkg.category_id || category?.id;
  const token = normalizeTechToken(pkg.target_tech);
  if (token === "volte" || token === "4g" || token === "3g" || token === "shared") return token;
  // The category decides only if the field is empty. A field with some unfamiliar word skips both
  // category rules and leaves the decision to the texts.
  if (token === "none" && categoryId === CATEGORY_4G_VOLTE) return "4g_volte";
  if (token === "none" && categoryId === CATEGORY_VOICE_SMS) return "shared";

  const words = foldTogether(pkg.name, pkg.offer_name, pkg.details, category?.title);
  // VoLTE is tested first, so a text that names both VoLTE and 4G counts as "volte".
  if (textHasVolte(words)) return "volte";
  if (textHas4g(words)) return categoryId === CATEGORY_4G_VOLTE ? "4g_volte" : "4g";
  // A package that names no technology is "shared", which passes none of the technology chips.
  return textHas3g(words) ? "3g" : "shared";
});

export interface PackageVisibilityOptions {
  selectedFilter?: PackageFilter;
  /** The line's account type, when the operator named it. */
  lockedAccountType?: AccountLock;
  allowedTechs?: ReadonlySet<string>;
  network?: string | null;
  /** The state of the line query. */
  queryState?: string;
  /** The line query named at least one technology. */
  hasLockedTechProfile?: boolean;
}

const TECHS_OF_FILTER: Partial<Record<PackageFilter, readonly PackageTech[]>> = {
  "4g": ["4g", "4g_volte"],
  volte: ["volte", "4g_volte"],
  "3g": ["3g"],
};

/**
 * A "4g_volte" package needs just one of the two technologies, whereas "shared" has to be in the
 * set itself.
 */
function isUsableWith(tech: PackageTech, allowed: ReadonlySet<string>): boolean {
  return allowed.has(tech) || (tech === "4g_volte" && (allowed.has("4g") || allowed.has("volte")));
}

/** Whether a package may be shown or opened. */
export function isPackageVisibleForFilters(
  pkg: TelecomPackage,
  category: PackageCategory | undefined,
  options: PackageVisibilityOptions = {},
): boolean {
  const { selectedFilter = "all", lockedAccountType: lock = "none", allowedTechs } = options;

  const fits = (account: string) => pkg.target_account === "all" || pkg.target_account === account;
  if (lock !== "none" && !fits(lock)) return false;
  if (selectedFilter === "prepaid" || selectedFilter === "postpaid") {
    // A package for all accounts fits either chip, so the second condition is what empties the
    // list when the chip contradicts the line's account type.
    if (!fits(selectedFilter) || (lock !== "none" && lock !== selectedFilter)) return false;
  }

  const isQueriedLine = normalizeTelecomNetwork(options.network) === "ym" && options.queryState === "success";
  // Null means no limit: a line whose query named no technology hides nothing. With 4G alone the
  // set is 4g and 4g_volte, so "shared", "3g" and "volte" packages drop out.
  const lineTechs = isQueriedLine && options.hasLockedTechProfile && allowedTechs?.size ? allowedTechs : null;
  const filterTechs = TECHS_OF_FILTER[selectedFilter];
  // Without any technology limit the package passes on its account type alone, and its technology
  // needn't be worked out.
  if (!lineTechs && !filterTechs) return true;
  const tech = resolvePackageTech(pkg, category);
  return (!lineTechs || isUsableWith(tech, lineTechs)) && (!filterTechs || filterTechs.includes(tech));
}

const FILTER_CHIPS = [
  { key: "all", label: "الكل", icon: "apps-outline" },
  { key: "prepaid", label: "مسبق", icon: "phone-portrait-outline" },
  { key: "postpaid", label: "فوترة", icon: "document-text-outline" },
  { key: "4g", label: "4G", icon: "cellular-outline" },
  { key: "3g", label: "3G", icon: "radio-outline" },
  { key: "volte", label: "VoLTE", icon: "call-outline" },
] as const;

export type PackageFilterOption = (typeof FILTER_CHIPS)[number] & { disabled: boolean; active: boolean };

export function buildPackageFilterOptions({
  activeFilter = "all",
  lockedAccountType = "none",
}: {
  activeFilter?: PackageFilter;
  lockedAccountType?: AccountLock;
} = {}): PackageFilterOption[] {
  // A prepaid line disables the postpaid chip and the other way round; technology chips stay
  // enabled whatever the line can use.
  const ruledOut = { prepaid: "postpaid", postpaid: "prepaid", none: "" }[lockedAccountType];
  return FILTER_CHIPS.map((chip) => ({
    ...chip,
    disabled: chip.key === ruledOut,
    active: chip.key === activeFilter,
  }));
}
