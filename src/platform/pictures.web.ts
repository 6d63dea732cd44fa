import type { PictureFormat, ShrunkPicture } from "./pictureTypes";
import { CACHE, readFile, writeFile } from "./web/fileStore";

export type * from "./pictureTypes";

/**
 * Writes an upright copy of the picture with no side longer than `maxSide` pixels. `quality` is between 0 and 1, and doesn't
 * change a PNG. The caller deletes the new file.
 */
export async function shrinkPicture(
  uri: string,
  maxSide: number,
  format: PictureFormat,
  quality: number,
): Promise<ShrunkPicture> {
  const picture = await createImageBitmap(await readFile(uri));
  const scale = Math.min(1, maxSide / Math.max(picture.width, picture.height));
  const [width, height] = [Math.round(picture.width * scale), Math.round(picture.height * scale)];
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext("2d")?.drawImage(picture, 0, 0, width, height);
  const smaller = `${CACHE}${crypto.randomUUID()}.${format}`;
  await writeFile(smaller, await canvas.convertToBlob({ type: `image/${format}`, quality }));
  return { uri: smaller, width, height };
}
