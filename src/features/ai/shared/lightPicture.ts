import { deleteFileQuietly } from "../../../files/workingFiles";
import { fileInfo, readStart } from "../../../platform/files";
import { shrinkPicture, type PictureFormat, type ShrunkPicture } from "../../../platform/pictures";
import type { PickedImage } from "./pickedImage";

/**
 * In pixels. A photo in full size would take many minutes to send and improves no result. Only images that can be
 * transparent stay PNG. Those files are several times as large, so their limit is lower.
 */
const MAX_SIDE = { jpeg: 1600, webp: 1600, png: 1000 };
/** In pixels. A smaller picture would show too little, however large its file is. */
const MIN_SIDE = 700;
/**
 * In bytes. A smaller file is sent unchanged. A larger one would fail at 50 kbit/s: the phone puts all of it into its send
 * buffer at once, and the upload then waits only a minute for the reply.
 */
const LIGHT = 300_000;
/** Below the lowest one, JPEG's blocks become visible. */
const QUALITY = { best: 0.9, lowest: 0.75 };

/** Returns a picture that can be sent over a slow line: the given one if it is small enough, else a smaller copy. */
export async function lightPicture(picture: PickedImage): Promise<PickedImage> {
  return makeLight(picture).catch(() => picture);
}

async function makeLight(picture: PickedImage): Promise<PickedImage> {
  const { uri, fileName } = picture;
  const { format, canStay } = kindOf(await readStart(uri, 64));
  const { size } = await fileInfo(uri);
  if (canStay && size <= LIGHT) return picture;

  const copy = await smallerCopy(uri, format);
  const { size: copySize } = await fileInfo(copy.uri);
  if (canStay && copySize >= size) {
    await deleteFileQuietly(copy.uri);
    return picture;
  }
  return {
    ...copy,
    fileName: `${fileName.replace(/\.\w+$/, "")}.${format === "jpeg" ? "jpg" : format}`,
    mimeType: `image/${format}`,
    fileSize: copySize,
  };
}

async function smallerCopy(uri: string, format: PictureFormat): Promise<ShrunkPicture> {
  const copy = await shrinkPicture(uri, MAX_SIDE[format], format, QUALITY.best);
  const { size } = await fileInfo(copy.uri);
  if (size <= LIGHT) return copy;
  try {
    const side = Math.max(copy.width, copy.height);
    return await lightCopy(copy.uri, format === "png" ? fittingSide(side, size) : side, format);
  } finally {
    await deleteFileQuietly(copy.uri);
  }
}

/** Gives up quality before pixels, and then as few pixels as possible. */
async function lightCopy(uri: string, side: number, format: PictureFormat): Promise<ShrunkPicture> {
  const copy = await shrinkPicture(uri, side, format, QUALITY.lowest);
  const { size } = await fileInfo(copy.uri);
  if (size <= LIGHT || side <= MIN_SIDE) return copy;
  await deleteFileQuietly(copy.uri);
  return lightCopy(uri, fittingSide(side, size), format);
}

/** A little smaller than the areas suggest, as small pictures have more detail per pixel. */
const fittingSide = (side: number, size: number): number =>
  Math.max(MIN_SIDE, Math.round(side * Math.sqrt(LIGHT / size) * 0.95));

/** Reads the format from the beginning of the file, and whether every service can read the file unchanged. */
function kindOf(start: Uint8Array): { format: PictureFormat; canStay: boolean } {
  const head = String.fromCharCode(...start);
  if (head.startsWith("\x89PNG")) {
    // Colour type 2 has no transparent pixels.
    return { format: start[25] === 2 ? "jpeg" : "png", canStay: true };
  }
  if (/^RIFF.{4}WEBP/s.test(head)) return { format: "webp", canStay: true };
  // A camera's photo may be rotated by its Exif data, which not every service reads.
  return { format: "jpeg", canStay: head.startsWith("\xFF\xD8") && !head.includes("Exif") };
}
