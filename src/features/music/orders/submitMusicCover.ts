import { retainLocalFile } from "../../../files/filesInUse";
import { mayPay } from "../../../frame/mayPay";
import { text } from "../../../lib/text";
import { API } from "../../../services/api";
import { openPaidAttempt, paidAttempt, type PaidOutcome } from "../../../services/paidAttempts";
import { isDone, replyData } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { replyCode, replyError } from "../replies/musicError";
import { getUploadSlot, type MusicQuote } from "../replies/readReply";
import { musicSourcePayload, type MusicSourceAudio, type PhoneRecording } from "../source/musicSource";
import { assertLocalAudioAvailable } from "../source/audioFiles";
import { uploadAudio, type MusicUploadReceipt } from "../source/audioUpload";

export interface MusicSubmission {
  scope: AccountScope;
  /** The one that the person has confirmed. */
  quote: Pick<MusicQuote, "quoteId">;
  /** What was priced, without the payment method. */
  base: object;
  /** Only where the order itself has to name it. */
  paymentMethod?: "auto" | "wallet";
  /** Null for a composition. */
  audio: MusicSourceAudio | null;
  /** Of an earlier upload of the same recording. */
  uploadReceipt?: MusicUploadReceipt | null;
  onUploaded?: (receipt: MusicUploadReceipt) => void;
  /** The person still wants it. Asked before every call. */
  isCurrent: () => boolean;
  /** From here on something may be paid. */
  onSending?: () => void;
}

/** What to tell after an uncertain outcome. The price is to be kept, so that confirming it again is the same order. */
export const UNCONFIRMED =
  "لم تتأكد نتيجة الطلب بعد. راجع مكتبتك، أو أكد الطلب نفسه مرة أخرى لمتابعته دون خصم جديد.";

/** The server no longer takes the upload: the next order sends the recording again. */
export const REFUSED_PROOF = ["MUSIC_UPLOAD_PROOF_EXPIRED", "MUSIC_UPLOAD_PROOF_INVALID"];
/** With these codes the server speaks about the order, whatever the status of its answer. */
const ABOUT_THE_ORDER = [
  "MUSIC_CREATE_REJECTED_REFUNDED",
  "INSUFFICIENT_MUSIC_POINTS",
  "MUSIC_SOURCE_UNAVAILABLE",
  ...REFUSED_PROOF,
];

/**
 * Places a confirmed order of the studio, whatever it is for; a recording from the phone is uploaded first. Null when
 * the person no longer wants it. What `paidAttempts` says of the outcome holds here, too. Fails, with nothing paid, when
 * the recording cannot be uploaded.
 */
export async function submitMusicCover(submission: MusicSubmission): Promise<PaidOutcome | null> {
  const { audio } = submission;
  if (!audio || audio.kind === "generated") return create(submission);
  const release = retainLocalFile(audio.uri);
  try {
    return await create(submission, audio);
  } finally {
    await release();
  }
}

async function create(submission: MusicSubmission, recording?: PhoneRecording): Promise<PaidOutcome | null> {
  const { scope, quote, base, paymentMethod, uploadReceipt, isCurrent, onSending } = submission;
  const open = await openPaidAttempt(scope, base).catch(() => null);
  // The same price confirmed once more is the same order, and never paid twice.
  if (open && open.quote !== quote.quoteId && !(await mayPay(scope, base))) return null;

  let receipt = recording ? uploadReceipt : null;
  // To learn what became of an order nothing needs to be sent again.
  if (recording && !receipt && !(await openPaidAttempt(scope, base).catch(() => null))) {
    receipt = await upload(submission, recording);
    if (!receipt) return null;
  }
  if (!isCurrent()) return null;
  onSending?.();
  return paidAttempt(
    scope,
    base,
    (client_trx_id, quoteId) =>
      API.createAiMusicCover({ ...base, paymentMethod, ...receipt, quoteId, client_trx_id }),
    { quote: quote.quoteId, isAboutOrder: (reply) => ABOUT_THE_ORDER.includes(replyCode(reply)) },
  );
}

async function upload(
  { quote: { quoteId }, isCurrent, onUploaded }: MusicSubmission,
  recording: PhoneRecording,
): Promise<MusicUploadReceipt | null> {
  await assertLocalAudioAvailable(recording);
  if (!isCurrent()) return null;
  const reply = await API.prepareAiMusicCover({ quoteId, ...musicSourcePayload(recording) });
  if (!isDone(reply)) throw replyError(reply, "تعذر تجهيز رفع الملف.");
  if (!isCurrent()) return null;
  const uploaded = await uploadAudio(getUploadSlot(reply), recording);
  const receipt = { upload: uploaded, prepareId: text(replyData(reply).prepareId) || text(reply.prepareId) };
  if (isCurrent()) onUploaded?.(receipt);
  return receipt;
}
