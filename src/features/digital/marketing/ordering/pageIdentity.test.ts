/*
 * Checks pageIdentity from two sides with one table, PAGES. The first test runs once per row and
 * wants one identity for all the spellings in it; the second takes the first spelling of each row
 * and wants no two rows to share an identity. The second can leave out the other spellings because
 * the first ties them to the one it uses. A new spelling of a listed page therefore belongs in
 * that page's row, and a different page needs a row of its own.
 */
import { pageIdentity } from "./pageIdentity";

/** Each row is one page or post, as agents and customers write it. */
const PAGES = [
  [
    "https://www.instagram.com/shop.aden?igsh=MXZ4b2",
    "instagram.com/Shop.Aden/",
    "http://instagram.com/shop.aden/?igsh=OTk5&utm_source=qr",
    "تابعونا على https://www.instagram.com/shop.aden?igsh=MXZ4b2",
    "https://instagram.com/shop.aden/reels/",
    "@shop.aden",
    "\u200fshop.aden ",
  ],
  ["https://www.instagram.com/p/C8xYz_1AbCd/?img_index=2", "instagram.com/shop.aden/p/C8xYz_1AbCd/embed"],
  ["https://www.instagram.com/reel/C9aBc-2dEfG/?igsh=abc", "instagram.com/reels/C9aBc-2dEfG/#"],
  ["https://www.instagram.com/stories/shop.aden/3412345678901234567/"],
  [
    "https://www.facebook.com/profile.php?id=100012345678901&mibextid=ZbWKwL",
    "https://m.facebook.com/profile.php?v=timeline&id=100012345678901",
    "facebook.com/people/متجر-عدن/100012345678901/",
  ],
  ["https://www.facebook.com/profile.php?id=100098765432109"],
  ["https://www.facebook.com/aden.market/reviews"],
  ["https://www.facebook.com/taiz.market/reviews"],
  ["https://www.facebook.com/aden.market/photos/a.3312345678901/2212345678901234/"],
  ["https://www.instagram.com/live/"],
  [
    "https://m.facebook.com/story.php?story_fbid=7712345678901234&id=100012345678901",
    "https://www.facebook.com/aden.market/posts/7712345678901234/?mibextid=abc",
  ],
  [
    "https://www.facebook.com/watch/?v=8812345678901234",
    "facebook.com/aden.market/videos/8812345678901234/",
    "https://web.facebook.com/reel/8812345678901234?s=single_unit",
  ],
  [
    "https://www.facebook.com/photo/?fbid=9912345678901234&set=a.123",
    "fb.com/photo.php?fbid=9912345678901234",
  ],
  ["https://www.facebook.com/groups/4412345678901234/?ref=share"],
  [
    "https://www.facebook.com/groups/4412345678901234/?multi_permalinks=5512345678901234",
    "facebook.com/groups/4412345678901234/posts/5512345678901234/",
  ],
  ["https://www.facebook.com/share/p/1AbCdEfGh/", "facebook.com/share/p/1AbCdEfGh/?mibextid=oFDknk"],
  ["https://www.tiktok.com/@aden_tv?_t=8abc&_r=1", "tiktok.com/@Aden_TV", "@aden_tv"],
  [
    "https://www.tiktok.com/@aden_tv/video/7312345678901234567?is_from_webapp=1",
    "tiktok.com/@aden_tv/video/7312345678901234567?_t=8abc",
  ],
  ["https://vm.tiktok.com/ZMabc123/", "vm.tiktok.com/ZMabc123"],
  [
    "https://www.youtube.com/watch?v=dQw4w9WgXcQ&list=PL123&index=2",
    "https://youtu.be/dQw4w9WgXcQ?si=abc&t=30",
    "m.youtube.com/watch?feature=share&v=dQw4w9WgXcQ",
    "https://youtube.com/shorts/dQw4w9WgXcQ?feature=share",
  ],
  ["https://www.youtube.com/watch?v=aaaaaaaaaaa"],
  ["https://www.youtube.com/playlist?list=PL123&si=abc"],
  [
    "https://www.youtube.com/@AdenNews/videos",
    "youtube.com/c/adennews",
    "https://youtube.com/@adennews?si=x",
  ],
  ["https://x.com/aden_news?s=21&t=abc", "twitter.com/aden_news", "https://mobile.twitter.com/Aden_News/"],
  [
    "https://x.com/aden_news/status/1812345678901234567?s=20",
    "https://twitter.com/i/status/1812345678901234567",
    "x.com/aden_news/status/1812345678901234567/photo/1",
    "x.com/aden_news/status/1812345678901234567/likes",
  ],
  ["https://t.me/adenchannel", "https://t.me/s/adenchannel", "telegram.me/AdenChannel", "@adenchannel"],
  ["https://t.me/adenchannel/45?single", "t.me/s/adenchannel/45"],
  ["https://t.me/adenchannel/46"],
  ["https://t.me/otherchannel/45"],
  ["https://t.me/+AbCdEf123", "https://t.me/joinchat/AbCdEf123"],
  ["https://www.snapchat.com/add/aden-snap?share_id=abc&locale=ar", "https://snapchat.com/@aden-snap"],
  ["https://whatsapp.com/channel/0029VaAbCdEf", "https://www.whatsapp.com/channel/0029VaAbCdEf/"],
  ["https://whatsapp.com/channel/0029VaAbCdEf/123"],
  ["https://wa.me/967771234567", "https://api.whatsapp.com/send?phone=%2B967771234567&text=hi"],
  [
    "https://shop.example.com/",
    "shop.example.com",
    "http://www.shop.example.com?utm_source=ig&fbclid=abc#about",
  ],
  ["https://shop.example.com/item?id=7", "www.shop.example.com/item/?id=7&fbclid=abc"],
  ["https://shop.example.com/item?id=8"],
  ["https://other.example.com/item?id=8"],
  ["متجر عدن", " متجر  عدن"],
];

// test.each spreads an array row over the callback's parameters, so each row is wrapped in a pair:
// the first spelling fills the %s of the title, and the whole row arrives as one argument.
test.each(PAGES.map((spellings) => [spellings[0], spellings] as const))("%s", (_, spellings) => {
  // One value in the set means that the spellings agree: t.me/adenchannel/45?single and
  // t.me/s/adenchannel/45 both come down to adenchannel/45. A row with a single spelling has
  // nothing to compare here and counts in the test below. map also passes the index, which does no
  // harm as long as pageIdentity takes one parameter.
  expect([...new Set(spellings.map(pageIdentity))]).toHaveLength(1);
});

test("no page counts as another one", () => {
  const identities = PAGES.map(([spelling]) => pageIdentity(spelling!));
  // A set keeps the first of equal values in their order, so the lists are equal only if nothing
  // was dropped. adenchannel/45, adenchannel/46 and otherchannel/45 must stay three identities.
  expect([...new Set(identities)]).toEqual(identities);
});
