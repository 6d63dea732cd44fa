/*
 * Turns picked pictures into what a video order carries: receipts for uploaded pictures, or data
 * URIs placed in the order itself. The upload path pairs each slot of the prepared reply with the
 * picture at the same index, so receipts keep the pictures' order. The direct path reads the
 * pictures on the phone and uploads nothing. On either path, one failed picture throws, and the
 * caller gets no partial list.
 */
import { mediaResponseHeader } from "../../../../files/mediaResponse";
import { putFile } from "../../../../files/putFile";
import { firstText, text } from "../../../../lib/text";
import { asList } from "../../../../lib/values";
import { readBase64 } from "../../../../platform/files";
import { replyData, type ReplyEnvelope } from "../../../../services/replies";
import type { PickedImage } from "../../shared/pickedImage";

/** Proves to the server that the picture was uploaded. */
export interface AiUploadReceipt {
  uploadId: string;
  etag: string;
}

/** A picture that is sent inside the order. */
export interface DirectFrame {
  image: string;
  frame: "first" | "last";
}

/** Uploads the pictures to the links of the prepared order, one after another, while `isCurrent` returns true. */
export async function uploadPictures(
  prepared: ReplyEnvelope,
  pictures: readonly PickedImage[],
  isCurrent: () => boolean,
): Promise<AiUploadReceipt[]> {
  const slots = asList(replyData(prepared, ["data"]).uploads ?? prepared.uploads);
  // Checked before the first upload, so a mismatch sends nothing, and below each picture has a
  // slot at its index.
  if (slots.length !== pictures.length) throw new Error("عدد روابط الرفع لا يطابق عدد الصور.");
  const receipts: AiUploadReceipt[] = [];
  for (const [index, picture] of pictures.entries()) {
    // Stopping here is no error: the receipts so far are returned, fewer than the pictures.
    if (!isCurrent()) break;
    receipts.push(await uploadPickedImage(slots[index], picture));
  }
  return receipts;
}

export async function uploadPickedImage(
  slot: unknown,
  { uri, mimeType }: PickedImage,
): Promise<AiUploadReceipt> {
  const { uploadId, id, putUrl, put_url: putUrl2 } = replyData(slot, ["data"]);
  const receiptId = firstText(uploadId, id);
  const link = firstText(putUrl, putUrl2);
  if (!receiptId || !link) throw new Error("رابط رفع الصورة غير مكتمل.");

  const headers = { "Content-Type": mimeType || "image/jpeg" };
  // A rejected transfer becomes null, and so ends in the same message as a status outside 200 to
  // 299.
  const upload = await putFile(link, uri, { headers }).catch(() => null);
  if (!upload || upload.status < 200 || upload.status > 299) throw new Error("تعذر رفع الصورة للفيديو.");
  // Keeps the bare tag: `W/"abc"` becomes `"abc"`, then `abc`.
  const etag = mediaResponseHeader(upload.headers, "etag").replace(/^W\//i, "").replace(/^"|"$/g, "");
  if (!etag) throw new Error("تم رفع الصورة لكن لم يرجع تأكيد الرفع.");
  return { uploadId: receiptId, etag };
}

/** The first and the last picture, for a server that wants them inside the order. */
export async function buildRunwareFrameImages(pictures: readonly PickedImage[]): Promise<DirectFrame[]> {
  const frames: DirectFrame[] = [];
  for (const [index, picture] of pictures.slice(0, 2).entries()) {
    // A single picture gives only a "first" frame.
    frames.push({ image: await readImageAsDataUri(picture), frame: index === 0 ? "first" : "last" });
  }
  return frames;
}

export async function readImageAsDataUri(picture: PickedImage): Promise<string> {
  const source = text(picture.uri);
  if (!source) throw new Error("الصورة غير صالحة.");
  // Already a data URI: it keeps its own type, and `mimeType` is ignored.
  if (/^data:image\//i.test(source)) return source;
  const content = await readBase64(source).catch(() => "");
  if (!content) throw new Error("تعذر قراءة الصورة المختارة.");
  return `data:${picture.mimeType || "image/jpeg"};base64,${content}`;
}
