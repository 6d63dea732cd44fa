import { deleteFileQuietly } from "../../../files/workingFiles";
import { fileInfo, readStart } from "../../../platform/files";
import { shrinkPicture, type PictureFormat } from "../../../platform/pictures";
import type { PickedImage } from "./pickedImage";

/**
 * Pixels. A photo as the camera takes it would take many minutes to send, and no order makes more of it. A PNG, which
 * only what is transparent stays, weighs several times as much.
 */
const LONGEST_SIDE = { jpeg: 1600, webp: 1600, png: 1000 };
/** Bytes. A picture that is as light as that needn't lose anything. */
const LIGHT = 400_000;

/** The picture as it can be sent over a slow line: itself where it is light, else a smaller copy in a file of its own. */
export async function lightPicture(picture: PickedImage): Promise<PickedImage> {
  return makeLight(picture).catch(() => picture);
}

async function makeLight(picture: PickedImage): Promise<PickedImage> {
  const { uri, fileName, fileSize, width, height } = picture;
  const { format, canStay } = kindOf(await readStart(uri, 64));
  const { size } = await fileInfo(uri);
  if (canStay && size <= LIGHT) return picture;

  const copy = await shrinkPicture(uri, LONGEST_SIDE[format], format);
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
    original: { fileName, fileSize, width, height },
  };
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
