/*
 * Checks the rules that need no server: how the catalogue is cleaned, grouped and searched, how
 * long the pause between two checks is, and what the status of an order allows. The first test
 * uses the real catalogue, so its expected counts have to follow each change of the country lists.
 */
import { VIRTUAL_NUMBERS_CATALOG } from "./catalog";
import { canCancel, isActive, isDisplayable, refreshDelay, statusMeta } from "./order";
import { groupCountries, matches, normalizeCatalog } from "./services";

test("every service is offered with its countries, the most used ones first", () => {
  const services = normalizeCatalog(VIRTUAL_NUMBERS_CATALOG);
  const groups = services.map(({ countries }) => groupCountries(countries).map(({ items }) => items.length));
  // WhatsApp has 11 recommended countries before the Arab ones and one after them, which are
  // joined into a group of 12.
  expect(groups).toEqual([[12, 3], ...Array.from({ length: 12 }, () => [19, 15])]);
  expect(services[0]!.countries[0]).toEqual({ id: "gh", name: "غانا", flag: "🇬🇭", group: "recommended" });
  // Outlook isn't found, as "mail" only occurs in its icon, which isn't searched.
  const found = services.filter(({ id, title, subtitle }) => matches("MAIL", title, subtitle, id));
  expect(found.map(({ id }) => id)).toEqual(["google", "yahoo", "protonmail"]);
});

test("entries that can't be sold are removed from an unchecked catalogue", () => {
  const sold = { id: 7, title: "خدمة", countries: [{ id: "ye", name: "اليمن", group: "constructor" }] };
  const catalog = [sold, { ...sold, enabled: false }, { ...sold, countries: [{ id: "ye" }] }, null];
  const services = normalizeCatalog(catalog);
  expect(services).toMatchObject([{ id: "7", subtitle: "", countries: [{ flag: "🌐" }] }]);
  expect(groupCountries(services[0]!.countries)).toMatchObject([{ key: "other" }]);
  expect(normalizeCatalog("no list")).toEqual([]);
});

test.each([
  [undefined, 15],
  [0, 15],
  ["soon", 15],
  [5, 10],
  ["20", 20],
  [60, 45],
  [-3, 10],
])("a `refreshAfterSeconds` of %s gives a pause of %i seconds", (refreshAfterSeconds, seconds) => {
  // Zero counts as missing and gives 15, while -3 is a number and is raised to the minimum of 10.
  expect(refreshDelay({ refreshAfterSeconds })).toBe(seconds * 1000);
});

test("the status of a number decides whether it is active, has a card and can be cancelled", () => {
  const order = { id: "1", status: "Waiting_SMS", canCancel: true };
  expect([isActive(order), canCancel(order), statusMeta(order.status).label]).toEqual([
    true,
    true,
    "بانتظار الكود",
  ]);
  for (const change of [
    { canCancel: "true" },
    { smsCode: "1234" },
    { refundCreditedAt: 1 },
    { status: "cancelling" },
  ]) {
    expect(canCancel({ ...order, ...change })).toBe(false);
  }
  expect([isActive({ status: "RECEIVED" }), isDisplayable({ status: "RECEIVED" })]).toEqual([false, true]);
  // Every plain object inherits a `constructor`, so a lookup that isn't limited to own keys would
  // return a function here.
  expect(statusMeta("constructor").label).toBe("قيد الطلب");
});
