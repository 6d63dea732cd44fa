/*
 * Checks which error text a lyric video design gets, and which fault wins if it has several.
 */
import { LYRIC_VIDEO_DEFAULTS, validateLyricVideoOptions } from "./videoOptions";

const design = { ...LYRIC_VIDEO_DEFAULTS, imageUri: "file:///cache/a.jpg", operation: "lyrics_timing" };
const BAD_DESIGN = "تحقق من خيارات تصميم فيديو الكلمات.";
const BAD_WATERMARK = "خيار العلامة المائية غير صالح.";
const NO_PICTURE = "اختر صورة من المعرض قبل عرض السعر.";

// List fields are checked first, then the watermark, then the picture. So a bad font hides a bad
// watermark, and ids must match in case.
test.each([
  [design, ""],
  [LYRIC_VIDEO_DEFAULTS, NO_PICTURE],
  [{ ...design, imageUri: "content://a.jpg" }, NO_PICTURE],
  [undefined, BAD_DESIGN],
  [{ ...design, color: "#c7f464" }, BAD_DESIGN],
  [{ ...design, effect: "none" }, BAD_DESIGN],
  [{ ...design, font: "bold", watermark: "true" }, BAD_DESIGN],
  [{ ...design, watermark: "true" }, BAD_WATERMARK],
])("the error text for the design %j is: %s", (options, message) => {
  expect(validateLyricVideoOptions(options)).toBe(message);
});
