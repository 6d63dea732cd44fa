/*
 * Uploads the chosen pictures to links that the server prepares, and gathers the receipts that go
 * into the order's body. The links are requested once for all pictures and paired with them by
 * position. A failed step throws, so the caller never gets a partial set of receipts.
 */
import { putFile, uploadHeaders } from "../../../../files/putFile";
import { firstText } from "../../../../lib/text";
import { asList, asRecord } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { isDone, replyData, replyText } from "../../../../services/replies";
import { describePicture, type PickedImage } from "../../shared/pickedImage";
import type { AiImageRequest } from "../request/imageRequest";

/** Proves to the server that the picture was uploaded. */
export interface AiUploadReceipt extends ReturnType<typeof describePicture> {
  id: string;
  key: unknown;
}

export interface UploadedImages {
  /**
   * Null if there were no pictures or the reply named no id.
   */
  prepareId: string | null;
  uploads: AiUploadReceipt[];
}

/** Uploads the pictures to the server's links, one after another. */
export async function uploadImages(
  request: AiImageRequest,
  images: readonly PickedImage[],
): Promise<UploadedImages> {
  if (!images.length) return { prepareId: null, uploads: [] };
  const reply = await API.prepareAiImage(request);
  if (!isDone(reply)) throw new Error(replyText(reply, "تعذر تجهيز رفع الصور."));
  const slots = asList(replyData(reply).uploads ?? reply.uploads);
  // Slots are matched by index: with three pictures and two slots, the third would fail only after
  // two uploads.
  if (slots.length !== images.length) throw new Error("تعذر تجهيز جميع الصور.");

  const uploads: AiUploadReceipt[] = [];
  // Awaiting each upload keeps the receipts in the order of the pictures and stops at the first
  // failure.
  for (const [index, image] of images.entries()) uploads.push(await uploadPickedImage(slots[index], image));
  return { prepareId: firstText(reply.prepareId, replyData(reply).prepareId) || null, uploads };
}

export async function uploadPickedImage(slot: unknown, image: PickedImage): Promise<AiUploadReceipt> {
  const { putUrl, uploadUrl, url, method, headers, id, uploadId, key } = asRecord(slot);
  const link = firstText(putUrl, uploadUrl, url);
  if (!link) throw new Error("تعذر تجهيز رفع الصورة.");

  const asked = uploadHeaders(image.mimeType || "image/jpeg", headers);
  // Only a rejected upload is blamed on the connection; a status outside 200 to 299 gets its own
  // message below.
  const upload = await putFile(link, image.uri, { method, headers: asked }).catch(() => {
    throw new Error("لم يكتمل رفع الصور. تحقق من الاتصال ثم أعد المحاولة.");
  });
  if (upload.status < 200 || upload.status > 299) throw new Error("فشل رفع الصورة. حاول بصورة أخرى.");
  // id and key come after the spread, so they win over fields of the same name in the description.
  // The file name is the last resort for an id.
  return { ...describePicture(image), id: firstText(id, uploadId, key, image.fileName), key };
}
