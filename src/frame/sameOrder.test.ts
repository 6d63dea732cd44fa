/*
 * Checks how strictly two orders are compared, and how an order's name is extended when others
 * resemble it. `looksSame` is the lenient comparison, `isSameWork` and `isSameOrder` are the
 * strict ones, and `toldApart` gets an order with a list of others and returns the name to show.
 * The helpers build orders from words, choices and file identities alone.
 */
import type { OrderDescription } from "../services/orderDescription";
import { plain } from "../lib/testing/plain";
import { toldApart } from "./describeOrder";
import { isSameOrder, isSameWork, looksSame } from "./sameOrder";

/**
 * The random part gives each file another `uri`, even for an equal identity, so a comparison that
 * used the `uri` would fail these tests.
 */
const described = (words: string[], choices: string[] = [], files: string[] = []): OrderDescription => ({
  words,
  choices,
  files: files.map((identity, index) => ({ identity, uri: `file:///${Math.random()}/${index}` })),
});
const summary = (description?: OrderDescription, what = "صورة") => ({ what, price: "", description });

test.each<[string, OrderDescription, OrderDescription, looks: boolean, is: boolean]>([
  [
    "other marks",
    described(["إزالة الخلفيّة، لمؤسسة أحمد"]),
    described(["ازالة الخلفية لموسسة احمد."]),
    true,
    true,
  ],
  [
    "another text after the same beginning",
    described(["عرض اليوم: موز"]),
    described(["عرض اليوم: تفاح"]),
    false,
    false,
  ],
  ["a photo picked again", described(["حرّك"], [], ["9x9 5"]), described(["حرّك"], [], ["9x9 5"]), true, true],
  ["another photo", described(["حرّك"], [], ["9x9 5"]), described(["حرّك"], [], ["9x9 6"]), false, false],
  ["photos in another order", described([], [], ["1", "2"]), described([], [], ["2", "1"]), true, false],
  ["another voice", described(["عرض"], ["رجالي"]), described(["عرض"], ["نسائي"]), true, false],
])("orders with %s", (_, one, other, looks, is) => {
  // The two results differ in the last two rows: sorted identities make "2", "1" equal to "1",
  // "2", and choices count in the strict comparison alone.
  expect(looksSame(summary(one), summary(other))).toBe(looks);
  expect(isSameWork(one, other)).toBe(is);
});

test("an order of an earlier version is recognised by its name, but isn't closed without a question", () => {
  const known = summary(undefined, "إعلان «عرض اليوم»");
  const entered = summary(described(["عرض اليوم"]), "إعلان «عرض اليوم»");
  expect(looksSame(known, entered)).toBe(true);
  // The names match, but just one side has a description, so the strict comparison is false. On
  // the next line both descriptions are undefined, which counts as equal.
  expect(isSameOrder(known, entered)).toBe(false);
  expect(isSameOrder(known, known)).toBe(true);
  expect(looksSame(entered, summary(undefined, "إعلان «عرض»"))).toBe(false);
});

test("names that begin alike also show what is different", () => {
  const apart = (...names: Parameters<typeof toldApart>) => plain(toldApart(...names).what);
  const greeting = "السلام عليكم ورحمة الله وبركاته، أهلًا وسهلًا بكم في";
  // The name keeps 50 characters of the first text. The greeting alone is longer, so the cut comes
  // before the restaurant or shop is mentioned.
  const named = (words: string[], ...choices: string[]) =>
    summary(described(words, choices), `إعلان «${words[0]?.slice(0, 50)}»`);
  const restaurant = named([`${greeting} مطعم الشيباني للمندي، شارع تعز`], "رجالي");
  // Without the comma the words still equal those of `sameShop`, as `plainWords` turns marks into
  // spaces. Only the voice is left to tell these two apart, hence the brackets in their expected
  // names.
  const shop = named([`${greeting.replace("،", "")} بقالة النور`], "رجالي");
  const sameShop = named([`${greeting} بقالة النور`], "نسائي");
  const other = named(["عرض اليوم"], "رجالي");
  const orders = [restaurant, shop, sameShop, other];
  expect(orders.map((order) => apart(order, orders))).toEqual([
    "إعلان «السلام عليكم ورحمة الله …مطعم الشيباني للمندي، شارع تعز»",
    "إعلان «السلام عليكم ورحمة الله …بقالة النور» (رجالي)",
    "إعلان «السلام عليكم ورحمة الله …بقالة النور» (نسائي)",
    "إعلان «عرض اليوم»",
  ]);

  const moved = (photo: string) => summary(described(["حرّك الصورة"], [], [photo]), "فيديو «حرّك الصورة»");
  const video = moved("9x9 5");
  // An equal identity adds no note, although this is a separate object with another `uri`.
  expect(apart(video, [moved("9x9 5")])).toBe("فيديو «حرّك الصورة»");
  const others = [moved("9x9 6"), moved("9x9 7")];
  expect(apart(video, others)).toBe("فيديو «حرّك الصورة» (لصورة غير التي اخترتها الآن)");
  // The same two other photos as above, but the list now also holds the order itself, and the note
  // is gone.
  expect(apart(video, [video, ...others])).toBe("فيديو «حرّك الصورة»");
  const withoutPhoto = summary(described(["حرّك الصورة"]), "فيديو «حرّك الصورة»");
  expect(apart(withoutPhoto, [video])).toBe("فيديو «حرّك الصورة» (بلا صورة)");
  expect(apart(video, [withoutPhoto])).toBe("فيديو «حرّك الصورة» (مع صورة)");

  // Both names come from the first text, which is equal, so the second one has to show the
  // difference.
  const songs = [named(["زفة خالد الكبيرة", "يا ليل يا عين"]), named(["زفة خالد الكبيرة", "مبروك"])];
  expect(songs.map((song) => apart(song, songs))).toEqual([
    "إعلان «زفة خالد الكبيرة» (يا ليل يا عين)",
    "إعلان «زفة خالد الكبيرة» (مبروك)",
  ]);
});
