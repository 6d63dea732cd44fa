/*
 * Checks how quick recharge reads the catalogue: the size found in an entry, the list of packages
 * built from raw data, and the choice of fixed amounts. The real functions run on small literal
 * catalogues, without mocks.
 */
import { normalizeCatalogData } from "../packages/packageCatalog";
import { getFixedCreditExecutionProfile, listFixedCreditPackages } from "./fixedCredit";
import { yemen4gOrder } from "./quickOrder";
import {
  findYemen4gPackagesBySize,
  formatYemen4gSize,
  listYemen4gPackageSizes,
  normalizeYemen4gCatalog,
} from "./yemen4gPackages";
import { extractYemen4gPackageSizeGb } from "./yemen4gSize";

// Units are steps of 1024, rounded to three decimals: 500 MB / 1024 = 0.488 GB. A unit written in
// the value beats the one in the field's name, so sizeMb "5 GB" is 5. The sizeGb of 20000 is
// passed over for the 10 in the name, and a number of days isn't taken for a size.
test.each([
  [{ sizeGb: "1.5" }, 1.5],
  [{ sizeMb: 500 }, 0.488],
  [{ sizeGb: "500 ميجا" }, 0.488],
  [{ sizeMb: "5 GB" }, 5],
  [{ sizeGb: "2048kb" }, 0.002],
  [{ sizeGb: "باقة حجم باقة 10" }, 10],
  [{ sizeGb: 20000, name: "باقة 10 جيجا" }, 10],
  [{ name: "باقة ١٫٥ غيغابايت" }, 1.5],
  [{ name: "GB 5" }, 5],
  [{ name: "حجم: 3" }, 3],
  [{ name: "باقة انترنت 500 ميجا" }, 0.488],
  [{ name: "انترنت 4G", details: "500 ميجابايت" }, 0.488],
  [{ name: "نت 1,024 MB" }, 0.001],
  [{ name: "باقة 300 ميجا نت 7 أيام" }, 0.293],
  [{ name: "باقة جيجا 30 يوم", details: "حجم 15" }, 15],
  [{ name: "انترنت 900 كيلوبايت" }, 0],
  [{ name: "باقة شهرية" }, 0],
])("the size of %j is %p GB", (entry, size) => {
  expect(extractYemen4gPackageSizeGb(entry)).toBe(size);
});

/**
 * The third decimal of the price makes the rounded basePrice differ from the exact price.
 */
const entry = { offerId: "A", name: "باقة", price: 100.555, providerAmount: 90, sizeGb: 1 };

test("the catalogue lists the packages that can be sold, by size, then price", () => {
  // Three spellings of the network's key are gathered, while ym is ignored. The second "A" to
  // activate is dropped as a duplicate, but the "A" to renew stays. C has no price, D has no size,
  // and null is no entry.
  const packages = normalizeYemen4gCatalog({
    schemaVersion: 2,
    categories: { " Yemen 4G": [{ id: "month", title: "شهرية" }] },
    packages: {
      "يمن فورجي": {
        month: [
          { ...entry, offerId: "B", sizeGb: 1.02 },
          entry,
          { ...entry, price: 1 },
          { ...entry, actionType: "renew", price: 90, sizeGb: 1.005 },
          { ...entry, offerId: "C", price: 0 },
          { ...entry, offerId: "D", sizeGb: 0 },
          null,
        ],
      },
      "4G": [{ ...entry, offerId: "E", sizeGb: 10 }],
      ym: { other: [{ ...entry, offerId: "F" }] },
    },
  });

  // The renewal has 1.005 GB and still comes before the activation with 1 GB: sizes this close
  // rank as equal, so 90 goes before 100.56. At 1.02 GB, B is far enough away to follow both.
  expect(packages.map((pkg) => `${pkg.offerId}:${pkg.actionType}`)).toEqual([
    "A:renew",
    "A:activate",
    "B:activate",
    "E:activate",
  ]);
  // The category's title is found although the categories and the packages spell the network's key
  // differently.
  expect(packages[1]).toMatchObject({
    basePrice: 100.56,
    categoryTitle: "شهرية",
    categoryId: "month",
  });
  // The server refuses any other price than its own.
  expect(yemen4gOrder({ network: "yemen4g", phone: "101234500" }, packages[1]!)).toMatchObject({
    expectedWalletAmount: 100.555,
  });
  expect(listYemen4gPackageSizes(packages)).toEqual([1, 1.005, 1.02, 10]);
  // The search allows for the same small difference: "1" also finds 1.005, but not 1.02.
  expect(findYemen4gPackagesBySize(packages, "1").map((pkg) => pkg.basePrice)).toEqual([90, 100.56]);
  expect(findYemen4gPackagesBySize(packages, "abc")).toEqual([]);
  expect([10, 0.48828125, "abc"].map(formatYemen4gSize)).toEqual(["10", "0.488", ""]);
});

test.each([
  ["sabafon", "south", "south_credit_categories"],
  ["sabafon", "north", ""],
  ["WAY", " North ", "credit_categories"],
  ["constructor", "south", ""],
])("the fixed amounts of %s in the region %p have the profile %p", (network, region, profile) => {
  expect(getFixedCreditExecutionProfile(network, region)).toBe(profile);
});

// No region is given, which makes no difference here: way has the same profile in the south and
// the north.
test("only complete fixed amounts of the network's profile are offered, smallest first", () => {
  const amount = { offerId: "5", price: 510, providerAmount: 500, execution_profile: "Credit_Categories" };
  const catalog = normalizeCatalogData({
    schemaVersion: 2,
    packages: {
      way: {
        one: [
          amount,
          { ...amount, offerId: "" },
          { ...amount, price: 0 },
          { ...amount, execution_profile: "x" },
        ],
        two: [{ ...amount, offer_id: "1", offerId: "", providerAmount: 100 }],
      },
      ym: { one: [amount] },
    },
  });
  // Offer "1" comes from the second category and is listed first, as 100 is less than 500. Its id
  // is read from offer_id. The amount under ym is complete, but that network has no profile.
  expect(listFixedCreditPackages(catalog, "way").map((pkg) => pkg.offerId)).toEqual(["1", "5"]);
  expect(listFixedCreditPackages(catalog, "ym")).toEqual([]);
});
