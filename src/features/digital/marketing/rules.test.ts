/*
 * Pins down the rules for reading, checking and showing marketing orders by calling plain
 * functions with literal input, without rendering a component. The tables run one test per row.
 * The last test follows a single catalogue from the raw reply through reading, input checks and
 * search, so its later expectations build on the services read at its start.
 */
import { plain } from "../../../lib/testing/plain";
import { readSmmCategories } from "./catalog";
import { formatSmmDate } from "./formats";
import { getSmmProgress } from "./order";
import { linkToSend } from "./ordering/linkToSend";
import { findInputProblem, quantityFieldText, readQuote } from "./ordering/quote";
import { getSmmPlatformMeta } from "./platforms";
import { searchServices } from "./search";
import { ACTIVE_SMM_STATUSES, FINAL_SMM_STATUSES, getSmmStatusMeta } from "./status";

// `remains` is held between 0 and the quantity: 1500 of 1000 counts as 1000, so nothing is
// delivered. Without it, `delivered` gives the percentage: 1 of 8 is 12.5, rounded to 13. A
// quantity of 0 has no percentage, and a given `progressPercent` of 140 is capped at 100 although
// 10 of 100 were delivered.
test.each([
  [
    { quantity: 1000, remains: 250 },
    { remains: 250, delivered: 750, percent: 75 },
  ],
  [
    { quantity: 1000, remains: 1500 },
    { remains: 1000, delivered: 0, percent: 0 },
  ],
  [
    { quantity: 1000, remains: -5 },
    { remains: 0, delivered: 1000, percent: 100 },
  ],
  [
    { quantity: 8, delivered: 1 },
    { remains: null, delivered: 1, percent: 13 },
  ],
  [
    { quantity: 0, delivered: 5 },
    { remains: null, delivered: 5, percent: null },
  ],
  [
    { quantity: 100, delivered: 150 },
    { remains: null, delivered: 150, percent: 100 },
  ],
  [
    { quantity: 100, remains: "soon" },
    { remains: null, delivered: null, percent: null },
  ],
  [
    { quantity: 100, remains: 90, progressPercent: 140 },
    { remains: 90, delivered: 10, percent: 100 },
  ],
])("the progress of %j", (order, progress) => {
  expect(getSmmProgress(order)).toMatchObject(progress);
});

test("the label of a status ignores case, but only the exact word makes an order active or final", () => {
  expect(getSmmStatusMeta("COMPLETED")).toMatchObject({ label: "مكتمل", tone: "success" });
  expect(FINAL_SMM_STATUSES.has("COMPLETED")).toBe(false);
  expect(ACTIVE_SMM_STATUSES.has("unknown")).toBe(true);
  // Plain objects inherit a `constructor`, so this entry fails if the label lookup stops being
  // limited to own keys.
  for (const other of ["constructor", "", null, "submitting"]) {
    expect(getSmmStatusMeta(other).label).toBe("قيد التنفيذ");
  }
});

test("a server's time is shown by Yemen's clock, and a text that isn't a time is unchanged", () => {
  // The server's text has no time zone and is read as UTC. Yemen is three hours ahead, so 18:30
  // becomes 21:30, shown as 9:30 on a twelve-hour clock.
  expect(plain(formatSmmDate("2024-05-01 18:30:00"))).toMatch(/^١ .*٩:٣٠/);
  expect([formatSmmDate("soon"), formatSmmDate(null)]).toEqual(["soon", "—"]);
});

test("a platform is recognised by its Arabic name, too", () => {
  // The name begins with a hamza on its alef, while the listed word has a bare alef, so the match
  // depends on folding.
  expect(getSmmPlatformMeta({ name: "أنستقرام" }).icon).toBe("logo-instagram");
  expect(getSmmPlatformMeta({ slug: "podcast" }).icon).toBe("share-social");
});

// Arabic and Persian digits become Latin ones. A comma, dot or space counts as grouping and
// disappears, whereas the Arabic decimal sign cuts off what follows it.
test.each([
  ["١٢٠٠", "1200"],
  ["۱۲۰۰", "1200"],
  ["1,200", "1200"],
  ["1.200", "1200"],
  ["1 200", "1200"],
  ["12٫5", "12"],
  ["-50", "50"],
])("the quantity field turns %s into %s", (entered, kept) => {
  expect(quantityFieldText(entered)).toBe(kept);
});

// Invisible direction marks and outer spaces go, and a non-breaking space becomes a plain one.
// Spaces inside are removed where they split an address or a phone number, but stay between the
// words of a name or a sentence.
test.each([
  [" \u200fhttps://instagram.com/ shop.aden\u2069\n", "https://instagram.com/shop.aden"],
  ["https://vm.tiktok.com/ZS1/ This post is shared", "https://vm.tiktok.com/ZS1/ This post is shared"],
  ["شاهد\u00a0https://youtu.be/x1", "شاهد https://youtu.be/x1"],
  ["instagram.com /shop.aden", "instagram.com/shop.aden"],
  ["+967 771 234 567", "+967771234567"],
  ["ali@ example.com", "ali@example.com"],
  ["متجر عدن", "متجر عدن"],
  [" Ahmed\u00a0Ali ", "Ahmed Ali"],
  ["Dr. Ahmed", "Dr. Ahmed"],
])("the link %j is sent as %j", (entered, sent) => {
  expect(linkToSend(entered)).toBe(sent);
});

test.each([{ amountYER: 0 }, { amountYER: -5 }, { amountYER: null }, { amountYER: 50, quoteId: "" }])(
  "a price can't be confirmed if the reply has %j",
  (fields) => {
    const reply = { success: true, quoteId: "1", quantity: 1000 };
    // The intact reply must be readable first, so that the null below can only come from the one
    // field that the row replaces.
    expect(readQuote({ ...reply, amountYER: "50.5" }, "link")).toMatchObject({ amountYER: 50.5 });
    expect(readQuote({ ...reply, ...fields }, "link")).toBeNull();
  },
);

test("services get valid limits, and those that can't be ordered are left out", () => {
  const services = [
    { id: 1, name: "مشاهدات" },
    { id: "2", min: 50, max: 10, refill: "true" },
    { name: "بلا رقم" },
    null,
  ];
  const [platform] = readSmmCategories([{ id: 5, services }, "broken"]);
  // `toMatchObject` also compares the length of an array, so this proves that the service without
  // an id and the null are gone. A maximum of 10 below a minimum of 50 is raised to 50, and the
  // text "true" doesn't count as a refill.
  expect(platform?.services).toMatchObject([
    { id: 1, min: 1, max: 1 },
    { id: "2", min: 50, max: 50, refill: false },
  ]);
  const [views] = platform!.services;
  expect(findInputProblem(views!, " ", "1")?.title).toBe("الرابط مطلوب");
  expect(findInputProblem(views!, "link", "")?.message).toBe("الكمية المسموحة من 1 إلى 1.");
  expect(findInputProblem(views!, "link", "1")).toBeNull();
  expect(searchServices(platform!, "مُشاهدات")).toEqual([views]);
});
