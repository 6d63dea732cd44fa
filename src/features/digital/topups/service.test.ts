/*
 * Checks how catalogue records become services: which entries are read, which names win and which
 * products are withheld.
 */
import { collectionToArray, readDigitalService } from "./service";

test("collectionToArray reads a list or an object by id, and leaves out empty entries", () => {
  expect(collectionToArray([{ id: 1 }, null, "", 0])).toEqual([{ id: 1 }]);
  // Whole-number keys come first in ascending order, whatever order they were written in, so 2
  // precedes 7 and then `b`.
  expect(collectionToArray({ b: "b", 7: "seven", 2: "two", none: null })).toEqual(["two", "seven", "b"]);
  expect(collectionToArray("games")).toEqual([]);
});

test("a product takes the first id and the first name that its record has", () => {
  const products = { a: { productId: 5, name: "100 جوهرة", note: "فورية" }, b: { code: "x" } };
  expect(readDigitalService({ id: "g", products }, "game").products).toEqual([
    { id: 5, title: "100 جوهرة", subtitle: "فورية" },
    { id: "x", title: "فئة", subtitle: "" },
  ]);
});

test("ten units of PUBG aren't sold", () => {
  // In "110 UC" and "١٠٠ شدة" the 10 touches another digit, so they stay. The gift is recognised
  // by its id alone, in any case.
  const titles = ["10 UC", "١٠ شدات", "شدة 10", "Lucky 10", "110 UC", "1000 UC", "60 شدة", "10UC", "١٠٠ شدة"];
  const products = [...titles.map((title) => ({ id: title, title })), { id: "PUBG_10_UC_x", title: "هدية" }];
  const sold = (id: string) =>
    readDigitalService({ id, products }, "game").products.map(({ title }) => title);
  expect(sold("pubg")).toEqual(["110 UC", "1000 UC", "60 شدة", "10UC", "١٠٠ شدة"]);
  expect(sold("other")).toHaveLength(10);
});
