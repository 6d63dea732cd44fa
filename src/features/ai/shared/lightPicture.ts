import { deleteFileQuietly } from "../../../files/workingFiles";
import { fileInfo, readStart } from "../../../platform/files";
import { shrinkPicture, type PictureFormat, type ShrunkPicture } from "../../../platform/pictures";
import type { PickedImage } from "./pickedImage";

/**
 * Pixels. A photo as the camera takes it would take many minutes to send, and no order makes more of it. A PNG, which
 * only what is transparent stays, weighs several times as much.
 */
const LONGEST_SIDE = { jpeg: 1600, webp: 1600, png: 1000 };
/** Pixels. However heavy the picture is, a smaller one would show a service too little. */
const LEAST_SIDE = 700;
/**
 * Bytes. A picture that is as light as that needn't lose anything. A heavier one would never get through at 50 kbit/s: the
 * phone takes all of it into its send buffer at once, and the upload then waits a minute for the answer.
 */
const LIGHT = 300_000;

/** The picture as it can be sent over a slow line: itself where it is light, else a smaller copy in a file of its own. */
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
  const copy = await shrinkPicture(uri, LONGEST_SIDE[format], format);
  const { size } = await fileInfo(copy.uri);
  const longest = Math.max(copy.width, copy.height);
  // A little less than its area asks for, as small pictures have more detail in each point.
  const side = Math.max(LEAST_SIDE, Math.round(longest * Math.sqrt(LIGHT / size) * 0.9));
  if (size <= LIGHT || side >= longest) return copy;
  try {
    return await shrinkPicture(copy.uri, side, format);
  } finally {
    await deleteFileQuietly(copy.uri);
  }
}

/** By the beginning of its file: what it is written as, and whether every service can read it as it is. */
function kindOf(start: Uint8Array): { format: PictureFormat; canStay: boolean } {
  const head = String.fromCharCode(...start);
  if (head.startsWith("\x89PNG")) {
    // 2: its points have colours and nothing else, so that none is transparent.
    return { format: start[25] === 2 ? "jpeg" : "png", canStay: true };
  }
  if (/^RIFF.{4}WEBP/s.test(head)) return { format: "webp", canStay: true };
  // A camera's photo may lie on its side, which only its Exif says.
  return { format: "jpeg", canStay: head.startsWith("\xFF\xD8") && !head.includes("Exif") };
}
