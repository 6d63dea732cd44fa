import { retainLocalFile } from "../../../files/filesInUse";
import { publicMediaError } from "../../../files/publicMediaError";
import { putFile, uploadHeaders } from "../../../files/putFile";
import { serverTime } from "../../../lib/dates";
import { toNumber } from "../../../lib/numbers";
import { firstText } from "../../../lib/text";
import { asRecord, firstPresent, parseJson } from "../../../lib/values";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import { musicErrorCode } from "../replies/musicError";
import type { MusicUploadSlot, PickedAudio } from "../replies/readReply";
import { assertLocalAudioAvailable } from "./audioFiles";

/** A finished upload. An order sends it as `upload`. */
export interface MusicUploadRecord {
  id: string;
  key?: unknown;
  fileName: string;
  mimeType: string;
  fileSize: number;
  remoteUrl: string;
  uploadProof: string;
  /** ISO times; empty if the server sets none. */
  proofExpiresAt: string;
  expiresAt: string;
}

export interface MusicUploadReceipt {
  upload: MusicUploadRecord;
  prepareId: string;
}

/** For a proof without an expiry time. */
const PROOF_LIFETIME_MS = 300_000;

/** Uploads the recording to the server's address. Doesn't retry; the caller does that. */
export async function uploadAudio(
  slot: MusicUploadSlot | null,
  audio: PickedAudio,
): Promise<MusicUploadRecord> {
  const release = retainLocalFile(audio.uri);
  try {
    await assertLocalAudioAvailable(audio);
    return await send(slot ?? {}, audio);
  } catch (error) {
    if (musicErrorCode(error)) throw error;
    // The file may have been deleted during the upload.
    await assertLocalAudioAvailable(audio);
    throw new Error(publicMediaError(error, "تعذر رفع الملف الصوتي. تحقق من الاتصال ثم حاول مجددًا."));
  } finally {
    await release();
  }
}

async function send(slot: MusicUploadSlot, audio: PickedAudio): Promise<MusicUploadRecord> {
  const link = firstText(slot.putUrl, slot.uploadUrl, slot.url);
  if (!link) throw new Error("تعذر تجهيز رفع الملف.");
  const headers = uploadHeaders(audio.mimeType || "audio/mpeg", slot.headers);
  const { status, body } = await putFile(link, audio.uri, { method: slot.method, headers });
  const reply = asRecord(parseJson(body));
  if (status < 200 || status > 299 || reply.ok === false) {
    throw new Error("تعذر رفع الملف الصوتي. حاول مرة أخرى.");
  }
  return {
    id: firstText(reply.uploadId, slot.id, slot.uploadId, slot.key, audio.fileName),
    key: slot.key,
    fileName: firstText(reply.fileName, audio.fileName),
    mimeType: firstText(reply.mimeType, audio.mimeType),
    fileSize: toNumber(firstPresent(reply.fileSize, audio.fileSize)),
    remoteUrl: firstText(reply.remoteUrl, reply.remote_url),
    uploadProof: firstText(reply.uploadProof, reply.upload_proof),
    proofExpiresAt: firstText(reply.proofExpiresAt),
    expiresAt: firstText(reply.expiresAt, slot.expiresAt),
  };
}

/** Remembers the last upload, so that another order doesn't upload the same file again. */
export function createMusicUploadReuse() {
  let held: { identity: string; receipt: MusicUploadReceipt; expiresAt: number } | null = null;
  const identityOf = (scope: AccountScope, { uri, fileSize, mimeType, fileName }: PickedAudio) =>
    JSON.stringify([scope, uri, fileSize, mimeType, fileName]);

  return {
    clear(): void {
      held = null;
    },
    /** An upload without a proof isn't remembered, because the server wouldn't accept it again. */
    remember(scope: AccountScope, audio: PickedAudio, receipt: MusicUploadReceipt, now = Date.now()): void {
      const { id, remoteUrl, uploadProof, proofExpiresAt } = receipt.upload;
      if (!isPersistentAccountScope(scope) || !audio.uri || !id || !remoteUrl || !uploadProof) return;
      const ends = [
        serverTime(proofExpiresAt) || now + PROOF_LIFETIME_MS,
        serverTime(receipt.upload.expiresAt),
      ];
      // A time in the past is ignored: the upload has outlasted its link, or the phone's clock is fast. The server
      // decides whether the upload can still be used.
      const expiresAt = Math.min(...ends.filter((end) => end > now));
      held = { identity: identityOf(scope, audio), receipt, expiresAt };
    },
    read(scope: AccountScope, audio: PickedAudio, now = Date.now()): MusicUploadReceipt | null {
      if (held && held.expiresAt <= now) held = null;
      return held?.identity === identityOf(scope, audio) ? held.receipt : null;
    },
  };
}
