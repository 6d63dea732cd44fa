import type { OrderDescription } from "../services/orderDescription";
import { toldApart } from "./describeOrder";
import { isSameWork, looksSame } from "./sameOrder";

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
  expect(looksSame(summary(one), summary(other))).toBe(looks);
  expect(isSameWork(one, other)).toBe(is);
});

test("an order of an earlier version is recognised by its name", () => {
  const description = described(["عرض اليوم"]);
  expect(looksSame(summary(undefined, "إعلان «عرض اليوم»"), summary(description, "إعلان «عرض اليوم»"))).toBe(
    true,
  );
  expect(looksSame(summary(description, "إعلان «عرض اليوم»"), summary(undefined, "إعلان «عرض»"))).toBe(false);
});

test("names that begin alike also show what is different", () => {
  const greeting = "السلام عليكم ورحمة الله وبركاته، أهلًا وسهلًا بكم في";
  const named = (words: string[], ...choices: string[]) =>
    summary(described(words, choices), `إعلان «${words[0]?.slice(0, 50)}»`);
  const restaurant = named([`${greeting} مطعم الشيباني للمندي، شارع تعز`], "رجالي");
  const shop = named([`${greeting.replace("،", "")} بقالة النور`], "رجالي");
  const sameShop = named([`${greeting} بقالة النور`], "نسائي");
  const other = named(["عرض اليوم"], "رجالي");
  const orders = [restaurant, shop, sameShop, other];
  expect(orders.map((order) => toldApart(order, orders).what)).toEqual([
    "إعلان «السلام عليكم ورحمة الله…»، «…مطعم الشيباني للمندي، شارع تعز»",
    "إعلان «السلام عليكم ورحمة الله…»، «…بقالة النور»، رجالي",
    "إعلان «السلام عليكم ورحمة الله…»، «…بقالة النور»، نسائي",
    "إعلان «عرض اليوم»",
  ]);

  const moved = (photo: string) => summary(described(["حرّك الصورة"], [], [photo]), "فيديو «حرّك الصورة»");
  const video = moved("9x9 5");
  expect(toldApart(video, [moved("9x9 5")]).what).toBe("فيديو «حرّك الصورة»");
  const others = [moved("9x9 6"), moved("9x9 7")];
  expect(toldApart(video, others).what).toBe("فيديو «حرّك الصورة»، بصورة أخرى");
  expect(toldApart(video, [video, ...others]).what).toBe("فيديو «حرّك الصورة»");
  const withoutPhoto = summary(described(["حرّك الصورة"]), "فيديو «حرّك الصورة»");
  expect(toldApart(withoutPhoto, [video]).what).toBe("فيديو «حرّك الصورة»، بلا صورة");

  const songs = [named(["زفة", "يا ليل يا عين"]), named(["زفة", "مبروك"])];
  expect(songs.map((song) => toldApart(song, songs).what)).toEqual([
    "إعلان «زفة»، «يا ليل يا عين»",
    "إعلان «زفة»، «مبروك»",
  ]);
});
