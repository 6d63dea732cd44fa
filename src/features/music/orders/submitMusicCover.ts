import { retainLocalFile } from "../../../files/filesInUse";
import { payOnce, type Attempt, type Payment } from "../../../frame/payOnce";
import { text } from "../../../lib/text";
import { API } from "../../../services/api";
import {
  isDone,
  leavesOutcomeOpen,
  refusalReason,
  replyData,
  type ReplyEnvelope,
  withRefusal,
} from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { formatMoney, sanitizeError } from "../replies/formats";
import { musicErrorCode, replyCode, replyError } from "../replies/musicError";
import { getUploadSlot, type MusicQuote } from "../replies/readReply";
import { assertLocalAudioAvailable } from "../source/audioFiles";
import { uploadAudio, type MusicUploadReceipt } from "../source/audioUpload";
import { musicSourcePayload, type MusicSourceAudio, type PhoneRecording } from "../source/musicSource";
import { noteUnsentOrder, takeUnsentOrder } from "./unsentOrder";

export interface MusicSubmission {
  scope: AccountScope;
  /** The one that the person has confirmed. */
  quote: MusicQuote;
  /** What was priced, without the payment method. */
  base: object;
  /** What the person would call the same order. */
  order: unknown;
  /** Only where the order itself has to name it. */
  paymentMethod?: "auto" | "wallet";
  /** Null for a composition. */
  audio: MusicSourceAudio | null;
  /** Of an earlier upload of the same recording. */
  uploadReceipt?: MusicUploadReceipt | null;
  /** The person has said which order is meant. */
  onBegin?: () => void;
  onUploading?: (isUploading: boolean) => void;
  onUploaded?: (receipt: MusicUploadReceipt) => void;
  /** `retryable`: nothing was sent, and the price still holds. */
  tell: Payment["tell"];
  /** The person still wants it. Asked before every call. */
  isCurrent: () => boolean;
  /** From here on something may be paid. */
  onSending?: () => void;
}

/** What to tell after an uncertain outcome. The price is to be kept, so that confirming it again is the same order. */
export const unconfirmedText = (reply: ReplyEnvelope): string =>
  withRefusal(
    sanitizeError(refusalReason(reply), ""),
    "لم تتأكد نتيجة الطلب بعد. راجع مكتبتك، أو أكد الطلب نفسه مرة أخرى لمتابعته دون خصم جديد.",
  );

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
 * the person no longer wants it.
 */
export async function submitMusicCover(submission: MusicSubmission): Promise<ReplyEnvelope | null> {
  const { audio } = submission;
  if (!audio || audio.kind === "generated") return pay(submission);
  const release = retainLocalFile(audio.uri);
  try {
    return await pay(submission, audio);
  } finally {
    await release();
  }
}

function pay(submission: MusicSubmission, recording?: PhoneRecording): Promise<ReplyEnvelope | null> {
  const { scope, quote, base, paymentMethod, isCurrent, onSending, tell } = submission;
  let receipt = recording ? submission.uploadReceipt : null;
  let failureCode = "";
  let retryable = true;

  async function prepare({ isResumed }: Attempt): Promise<void> {
    submission.onBegin?.();
    // To learn what became of an order nothing needs to be sent again.
    if (!recording || receipt || isResumed) return;
    try {
      receipt = await upload(submission, recording, () => (retryable = false));
    } catch (error) {
      failureCode = musicErrorCode(error);
      throw error;
    }
  }

  return payOnce({
    scope,
    order: submission.order,
    quote: quote.quoteId,
    request: base,
    prepare,
    price: formatMoney(quote.price, quote.currency),
    isWanted: isCurrent,
    async send({ id, quote: quoteId, request = base }) {
      onSending?.();
      if (recording) await takeUnsentOrder(scope);
      return API.createAiMusicCover({ ...request, paymentMethod, ...receipt, quoteId, client_trx_id: id });
    },
    isAboutOrder: (reply) => ABOUT_THE_ORDER.includes(replyCode(reply)),
    async tell(reply, attempt) {
      if (attempt) return tell(reply, attempt);
      const isTold = await tell({ ...reply, code: failureCode, retryable });
      if (isTold) await takeUnsentOrder(scope);
      return isTold;
    },
  });
}

async function upload(
  { scope, quote: { quoteId }, isCurrent, onUploading, onUploaded }: MusicSubmission,
  recording: PhoneRecording,
  onRefused: () => void,
): Promise<MusicUploadReceipt | null> {
  await assertLocalAudioAvailable(recording);
  if (!isCurrent()) return null;
  await noteUnsentOrder(scope);
  onUploading?.(true);
  try {
    const reply = await API.prepareAiMusicCover({ quoteId, ...musicSourcePayload(recording) });
    if (!isDone(reply)) {
      if (!leavesOutcomeOpen(reply)) onRefused();
      throw replyError(reply, "تعذر تجهيز رفع الملف.");
    }
    if (!isCurrent()) return null;
    const uploaded = await uploadAudio(getUploadSlot(reply), recording);
    const receipt = {
      upload: uploaded,
      prepareId: text(replyData(reply).prepareId) || text(reply.prepareId),
    };
    // Also for another song with the same recording: sending it can take minutes.
    onUploaded?.(receipt);
    return receipt;
  } finally {
    onUploading?.(false);
  }
}
