import { ImageManipulator, SaveFormat } from "expo-image-manipulator";
import type { PictureFormat, ShrunkPicture } from "./pictureTypes";

export type * from "./pictureTypes";

const FORMATS = { jpeg: SaveFormat.JPEG, png: SaveFormat.PNG, webp: SaveFormat.WEBP };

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
  const work = ImageManipulator.manipulate(uri);
  const picture = await work.renderAsync();
  const side = Math.min(maxSide, Math.max(picture.width, picture.height));
  const smaller = await work
    .resize(picture.width > picture.height ? { width: side } : { height: side })
    .renderAsync();
  const {
    uri: newUri,
    width,
    height,
  } = await smaller.saveAsync({ compress: quality, format: FORMATS[format] });
  // The pixels of a large photo take 50 MB and more.
  for (const held of [work, picture, smaller]) held.release();
  return { uri: newUri, width, height };
}
