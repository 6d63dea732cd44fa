/*
 * Checks which pictures lightPicture returns as they are and which it replaces by a smaller copy,
 * using files in the cache folder whose first bytes decide the format. Each test replaces
 * shrinkPicture by a fake, so the sizes that the fake writes steer the path through the code, not
 * real compression. Two of the fakes record their copies, so that the tests can check that unused
 * ones are deleted.
 */
import { cacheFolder, fileInfo, writeBase64 } from "../../../platform/files";
import * as pictures from "../../../platform/pictures";
import { lightPicture } from "./lightPicture";
import { normalizePickedAsset } from "./pickedImage";

/**
 * kindOf reads the colour type at byte 25: with 2 the picture becomes a JPEG, with 6 it stays a
 * PNG.
 */
const png = (pointsHave: number) =>
  "\x89PNG".padEnd(25, "\0").concat(String.fromCharCode(pointsHave)).padEnd(64, "\0");
const PHOTO = "\xFF\xD8\xFF\xE1\0\xFFExif";
const SENT_BEFORE = "\xFF\xD8\xFF\xE0\0\x10JFIF";

async function pick(head: string, size: number) {
  const uri = `${cacheFolder}${Math.random()}`;
  // btoa turns each character into one byte, so the file has exactly `size` bytes.
  await writeBase64(uri, btoa(head.padEnd(size, "\0")));
  return normalizePickedAsset({ uri, name: "محل.1.heic", mimeType: "image/heic", size, width: 4000 });
}

afterEach(() => jest.restoreAllMocks());

// An empty format means that the given picture itself comes back. At 420,000 bytes this happens
// only after shrinking, as the copy has 450,000.
test.each([
  ["a photo of the camera", PHOTO, 4_000_000, "jpeg"],
  ["a small photo of the camera, which may be rotated", PHOTO, 100_000, "jpeg"],
  ["a screenshot", png(2), 2_000_000, "jpeg"],
  ["a large transparent logo", png(6), 2_000_000, "png"],
  ["a small transparent logo", png(6), 100_000, ""],
  ["a picture that was sent before", SENT_BEFORE, 150_000, ""],
  ["a picture whose copy would be larger", SENT_BEFORE, 420_000, ""],
  ["a large WebP", "RIFF\n\0\0\0WEBPVP8X", 2_000_000, "webp"],
  ["a format that only some phones can read", "\0\0\0\x18ftypheic", 90_000, "jpeg"],
])("%s becomes small enough to be sent", async (_, head, size, format) => {
  const copies: pictures.ShrunkPicture[] = [];
  const shrink = jest.spyOn(pictures, "shrinkPicture").mockImplementation(async () => {
    const copy = { uri: `${cacheFolder}${Math.random()}`, width: 600, height: 450 };
    copies.push(copy);
    // This is over the limit of 300,000, so a second copy is made. Its side is at most 700, which
    // ends the search.
    await writeBase64(copy.uri, btoa("".padEnd(450_000)));
    return copy;
  });
  const picked = await pick(head, size);
  const light = await lightPicture(picked);
  if (!format) {
    expect(light).toBe(picked);
    for (const { uri } of copies) expect(await fileInfo(uri)).toMatchObject({ exists: false });
    return;
  }
  expect(shrink).toHaveBeenCalledWith(picked.uri, format === "png" ? 1000 : 1600, format, 0.9);
  const fileName = `محل.1.${format === "jpeg" ? "jpg" : format}`;
  expect(light).toMatchObject({
    ...copies.at(-1),
    fileName,
    mimeType: `image/${format}`,
    fileSize: 450_000,
  });
});

// At 0.35 bytes per pixel, side 1600 still has 492,800 bytes at the lowest quality, so the next
// side is 1186, with about 270,800 bytes.
test.each([
  ["some detail loses quality, but no pixels", 0.2, 1600],
  ["much detail keeps as many pixels as possible", 0.35, 1150],
  ["extreme detail keeps a minimum of pixels", 3, 700],
])("a photo with %s", async (_, bytesPerPixel, minSide) => {
  const copies: string[] = [];
  jest.spyOn(pictures, "shrinkPicture").mockImplementation(async (_uri, side, _format, quality) => {
    const uri = `${cacheFolder}${Math.random()}`;
    copies.push(uri);
    await writeBase64(uri, btoa("".padEnd(side ** 2 * (quality < 0.9 ? 0.55 : 1) * bytesPerPixel)));
    return { uri, width: side, height: side / 2 };
  });
  const light = await lightPicture(await pick(PHOTO, 9_000_000));
  expect(light.uri).toBe(copies.at(-1));
  expect(light.width).toBeGreaterThanOrEqual(minSide);
  // At 3 bytes per pixel, even side 700 has 808,500 bytes, and that copy is returned although it
  // is over the limit.
  if (minSide > 700) expect(light.fileSize).toBeLessThanOrEqual(300_000);
  for (const copy of copies.slice(0, -1)) expect(await fileInfo(copy)).toMatchObject({ exists: false });
});

test("a picture that the phone can't make smaller is sent unchanged", async () => {
  jest.spyOn(pictures, "shrinkPicture").mockRejectedValue(new Error("OutOfMemoryError"));
  const picked = await pick(PHOTO, 4_000_000);
  expect(await lightPicture(picked)).toBe(picked);
});
