/*
 * Checks the package rules without rendering anything: how raw catalogue data is normalized, which
 * technologies a line and a package have, and which packages, chips, actions and search results
 * follow from that. Most cases are tables whose first column names the case. Raw packages go
 * through packageOf, so the rules see them in the form that normalizeCatalogData gives them.
 */
import { formatOfferDate, isRenewableActiveOffer } from "./activeOffers";
import { detectLineTechProfile, resolveAllowedPackageTechs } from "./lineProfile";
import { buildPackageActionState } from "./packageAction";
import { normalizeCatalogData, type TelecomPackage } from "./packageCatalog";
import {
  buildPackageFilterOptions,
  isPackageVisibleForFilters,
  resolvePackageTech,
  type PackageVisibilityOptions,
} from "./packageFilters";
import { packageMatchesSearch } from "./packageSearch";

/**
 * Handed to the filters and the search separately from the package. Its title is searched too.
 */
const category = { id: "c1", title: "باقات الإنترنت" };

/**
 * Sends a raw package through the normalizer as the only entry of ym and c1. It throws if nothing
 * comes back, so a dropped package fails with its own message instead of a confusing one later.
 */
function packageOf(raw: object): TelecomPackage {
  const catalog = normalizeCatalogData({ schemaVersion: 2, packages: { ym: { c1: [raw] } } });
  const pkg = catalog.packages.ym?.c1?.[0];
  if (!pkg) throw new Error("The package was dropped.");
  return pkg;
}

describe("the catalogue", () => {
  test("joins an operator's aliases and drops unknown operators", () => {
    // The version is text here and a number in packageOf; both are accepted.
    const catalog = normalizeCatalogData({
      schemaVersion: "2",
      categories: { 77: [{ category_id: 5 }, { title: "بلا رقم" }], other: [{ id: 1 }] },
      packages: { ym: { 5: [{}], 6: "none" }, 78: { 7: [{ offer_name: "مزايا" }] }, other: { 1: [{}] } },
    });
    // The key 77 ends up under ym, the number 5 becomes the text "5", and a category without a
    // title gets the default one. The entry without an id is dropped, as is the whole unknown
    // operator.
    expect(catalog.categories).toEqual({ ym: [{ id: "5", title: "باقات" }] });
    expect(Object.keys(catalog.packages)).toEqual(["ym"]);
    // The packages of 78 join those of ym instead of replacing them. Category 6 keeps its key
    // although its value isn't a list.
    expect(Object.keys(catalog.packages.ym ?? {})).toEqual(["5", "6", "7"]);
  });

  test("of another schema is empty", () => {
    expect(normalizeCatalogData({ schemaVersion: 1, categories: { ym: [{ id: 1 }] } }).categories).toEqual(
      {},
    );
  });

  test("gives every package its fields and keeps the server's own", () => {
    // Each field tests one repair: a negative price becomes 0, the text "900" a number, OFFER_ID
    // the text offerId, and "Pre-paid" the plain key. The name and technology aren't given and get
    // defaults, and unitRate passes through unchanged.
    const raw = {
      price: -5,
      provider_amount: "900",
      OFFER_ID: 12,
      target_account: "Pre-paid",
      unitRate: 1.02,
    };
    expect(packageOf(raw)).toMatchObject({
      name: "غير معروف",
      price: 0,
      providerAmount: 900,
      offerId: "12",
      target_account: "prepaid",
      target_tech: "none",
      unitRate: 1.02,
    });
    expect(packageOf({ target_account: "فاتورة شهرية" }).target_account).toBe("postpaid");
    // An account type that isn't recognized counts as one for all, so the package isn't tied to
    // either type.
    expect(packageOf({ target_account: "mixed" }).target_account).toBe("all");
  });
});

// The columns are the case, the line's query, the profile's key and the package technologies
// allowed. In these cases 4g_volte comes with either 4G or VoLTE, while shared needs all three
// badges. The code IT 5 means 4g, but volte if the offer's name says so. An unknown badge and a
// null offer are skipped.
test.each([
  ["badges", { techBadges: ["VoLTE", "4G", "x"] }, "volte+4g", ["4g", "4g_volte", "volte"]],
  [
    "all three",
    { techBadges: ["3G", "4G", "VoLTE"] },
    "volte+4g+3g",
    ["3g", "4g", "4g_volte", "shared", "volte"],
  ],
  [
    "an offer's code",
    { data: { CurrentOffers: [null, { IT: 5, offer_name: "مزايا" }] } },
    "4g",
    ["4g", "4g_volte"],
  ],
  [
    "the code of a VoLTE offer",
    { data: { CurrentOffers: [{ IT: 5, name: "فولتي" }] } },
    "volte",
    ["4g_volte", "volte"],
  ],
  ["an offer's id", { data: { CurrentOffers: [{ offerId: " a300068 " }] } }, "3g", ["3g"]],
  ["nothing", undefined, "unknown", []],
])("a line's technologies from %s", (_case, query, key, allowed) => {
  const profile = detectLineTechProfile(query);
  expect(profile).toMatchObject({ key, hasAny: allowed.length > 0 });
  // Sorted in a copy, because the order of the allowed set doesn't matter.
  expect([...resolveAllowedPackageTechs(profile)].sort()).toEqual(allowed);
});

// Shows which hint decides. The category of calls wins over a name with 4G in it, and the
// package's own word "4G_VoLTE" gives volte, not 4g_volte. An unknown word such as "5g" ends as
// shared.
test.each([
  ["its own word", { target_tech: "4G_VoLTE" }, "volte"],
  ["its category", { category_id: "ym_4g_volte" }, "4g_volte"],
  ["the category of calls", { category_id: "ym_voice_sms", name: "4G" }, "shared"],
  ["its name", { name: "باقة ٤ جي الشهرية" }, "4g"],
  ["no word at all", { name: "مزايا", target_tech: "5g" }, "shared"],
])("a package's technology from %s", (_case, raw, tech) => {
  expect(resolvePackageTech(packageOf(raw), category)).toBe(tech);
});

/**
 * A line whose query succeeded and allows 4G only. Two rows below each change one field, to show
 * that 3G is hidden only after a successful query that also told the technologies.
 */
const queried = {
  network: "77",
  queryState: "success",
  hasLockedTechProfile: true,
  allowedTechs: new Set(["4g"]),
};

// A raw {} is a package for all account types: visible under the line's own type, hidden under the
// other. A 4G and VoLTE package passes both for a 4G line and under the VoLTE chip, but plain 4G
// doesn't pass under that chip.
test.each<[string, object, PackageVisibilityOptions, boolean]>([
  ["postpaid on a prepaid line", { target_account: "postpaid" }, { lockedAccountType: "prepaid" }, false],
  ["for all under the line's type", {}, { lockedAccountType: "prepaid", selectedFilter: "prepaid" }, true],
  ["for all under the other type", {}, { lockedAccountType: "prepaid", selectedFilter: "postpaid" }, false],
  ["prepaid under the postpaid chip", { target_account: "prepaid" }, { selectedFilter: "postpaid" }, false],
  ["4G and VoLTE on a 4G line", { category_id: "ym_4g_volte" }, queried, true],
  ["3G on a 4G line", { target_tech: "3g" }, queried, false],
  ["3G before the line was queried", { target_tech: "3g" }, { ...queried, queryState: "idle" }, true],
  [
    "3G on a line that told nothing",
    { target_tech: "3g" },
    { ...queried, hasLockedTechProfile: false },
    true,
  ],
  ["4G and VoLTE under the VoLTE chip", { category_id: "ym_4g_volte" }, { selectedFilter: "volte" }, true],
  ["4G under the VoLTE chip", { target_tech: "4g" }, { selectedFilter: "volte" }, false],
])("a package %s", (_case, raw, options, visible) => {
  expect(isPackageVisibleForFilters(packageOf(raw), category, options)).toBe(visible);
});

test("the chip of the other account type is disabled on a line with a known one", () => {
  const chips = buildPackageFilterOptions({ activeFilter: "4g", lockedAccountType: "prepaid" });
  expect(chips.filter((chip) => chip.disabled).map((chip) => chip.label)).toEqual(["فوترة"]);
  expect(chips.filter((chip) => chip.active).map((chip) => chip.key)).toEqual(["4g"]);
});

// The first two rows can be activated whatever the query says; for ym the state counts. The eight
// digits of "77123456" ask for the rest of the number even while a query is loading.
test.each([
  ["you", "731234567", "error", "تفعيل"],
  ["78", "781234567", "success", "تفعيل"],
  ["ym", "77123456", "loading", "أكمل الرقم"],
  ["ym", "771234567", "loading", "جاري التحقق"],
  ["ym", "771234567", "error", "أعد التحقق"],
  ["ym", "771234567", "idle", "بانتظار التحقق"],
])("the action for %s %s while the query is %s", (network, cleanPhone, state, label) => {
  // Activation is the one label here that isn't pending.
  const action = buildPackageActionState({ network, cleanPhone, queryInfo: { state } });
  expect(action).toMatchObject({ label, pending: label !== "تفعيل" });
});

// "نت فورجي" is found through its variant "نت 4g": 4g is in the name and نت is part of the
// category's title. The other variant still has فورجي and finds nothing. Punctuation folds to
// nothing, which leaves no variant to match.
test.each([
  ["words in any order", "شهرية مزايا", true],
  ["a word that only a synonym finds", "نت فورجي", true],
  ["the account type in Arabic", "فاتورة", true],
  ["the price in Arabic digits", "١٥٠٠", true],
  ["the category", "إنترنت", true],
  ["one word that is missing", "مزايا أسبوعية", false],
  ["punctuation alone", " .-! ", false],
])("searching %s", (_case, searchText, matches) => {
  // The name carries a vowel mark and the article, and postpaid is stored in English, so the
  // searches depend on folding and synonyms.
  const pkg = packageOf({
    name: "مزايا الشهريّة 4G",
    details: "شهرية",
    price: 1500,
    target_account: "postpaid",
  });
  expect(packageMatchesSearch(pkg, category.title, searchText)).toBe(matches);
});

test("an active offer can be renewed if it has a price, and shows its date without the time", () => {
  // The price is also read from price_unite, with its thousands separator, when the amount is 0.
  expect(isRenewableActiveOffer({ amount: 0, price_unite: "1,500" })).toBe(true);
  expect(isRenewableActiveOffer({ amount: 0 })).toBe(false);
  // Both separators before the time are cut off. The word "NULL" counts as no date, just like
  // null.
  expect(["2026-01-31T10:00", "2026-01-31 10:00", "NULL", null].map(formatOfferDate)).toEqual([
    "2026-01-31",
    "2026-01-31",
    "",
    "",
  ]);
});
