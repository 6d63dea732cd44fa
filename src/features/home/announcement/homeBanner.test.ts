/*
 * Checks how raw configuration fields become a banner: when it is visible, which link it opens and
 * which media and version it carries.
 */
import type { HomeConfig } from "../../../services/catalogs/homeConfig";
import { readHomeBanner } from "./homeBanner";

const ITEM = { id: "a", url: "https://cdn.example/a.jpg", type: "image" };
/**
 * The cast lets a case pass values that the type forbids, such as " TRUE " for a flag.
 */
const read = (fields: object) =>
  readHomeBanner({
    banner_active: 1,
    banner_media: [],
    updated_at: "today",
    ...fields,
  } as unknown as HomeConfig);

// A link alone doesn't make a banner visible: " Null " counts as no text, and the list is empty.
test.each([
  [{ banner_text: "أهلًا" }, true],
  [{ banner_media: [ITEM] }, true],
  [{ banner_img: ITEM.url }, true],
  [{ banner_text: " Null ", banner_link: "https://sarvo.example" }, false],
  [{ banner_text: "أهلًا", banner_active: " TRUE " }, true],
  [{ banner_text: "أهلًا", banner_active: "yes" }, false],
  [{ banner_text: "أهلًا", banner_active: 2 }, false],
])("the announcement of %j is shown: %s", (fields, visible) => {
  expect(read(fields).visible).toBe(visible);
});

// The text keeps the banner realistic; only the link differs. A dialling code must give null.
test.each([
  ["https://sarvo.example/offers", "https://sarvo.example/offers"],
  ["tel:*21*777123456#", null],
  ["null", null],
])("the announcement's link %s opens %s", (banner_link, link) => {
  expect(read({ banner_text: "أهلًا", banner_link }).link).toBe(link);
});

test("the single picture of older configurations is only used if there is no list", () => {
  const banner_img = "https://cdn.example/old.jpg";
  expect(read({ banner_img }).media).toMatchObject([{ id: "legacy-banner-image", url: banner_img }]);
  expect(read({ banner_img, banner_media: [ITEM] }).media).toEqual([ITEM]);
  expect(read({ banner_media_version: "7" }).mediaVersion).toBe("7");
  // Without a media version, `updated_at` takes its place.
  expect(read({}).mediaVersion).toBe("today");
});
