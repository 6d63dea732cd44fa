import { retainLocalFile } from "../../../files/filesInUse";
import { toldApart } from "../../../frame/describeOrder";
import { payOnce, type Outcome, type Payment, type SentOutcome } from "../../../frame/payOnce";
import { text } from "../../../lib/text";
import { waitWhile } from "../../../lib/waitWhile";
import { API } from "../../../services/api";
import type { OrderDescription } from "../../../services/orderDescription";
import { orderState } from "../../../services/orderState";
import { isDone, leavesOutcomeOpen, refusalReason, replyData, withRefusal } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { orderName, withOrderName } from "../../ai/shared/orderName";
import { hasExpired } from "../../ai/shared/quoteEnd";
import { formatMoney, sanitizeError } from "../replies/formats";
import { musicErrorCode, replyCode, replyError } from "../replies/musicError";
import type { MusicOperation } from "../replies/musicOrders";
import { getTaskInfo, getUploadSlot, type MusicQuote } from "../replies/readReply";
import { assertLocalAudioAvailable } from "../source/audioFiles";
import { uploadAudio, type MusicUploadReceipt } from "../source/audioUpload";
import { musicSourcePayload, type MusicSourceAudio, type PhoneRecording } from "../source/musicSource";
import { operationTitle } from "../songTitle";
import { MUSIC_SERVICE, noteLibraryId, type MusicOrderRequest } from "./openMusicOrders";
import { noteUnsentOrder, takeUnsentOrder } from "./unsentOrder";

/** `name`: the order's name. If it begins like that of the order in the form, it also says in what they differ. */
export type SentSong = SentOutcome<MusicOrderRequest> & { name: string };

export type MusicOutcome =
  | SentSong
  | (Extract<Outcome, { kind: "unsent" }> & {
      /** Why the upload failed, if the studio can do something about it. */
      code: string;
      /** The quote has expired, or the server has refused it. */
      isQuoteRefused: boolean;
    });

export interface MusicSubmission extends Pick<MusicOrderRequest, "title"> {
  scope: AccountScope;
  operation: MusicOperation;
  /** The request that was priced. */
  base: MusicOrderRequest["body"];
  description: OrderDescription;
  /** Names the order in questions and notices. The title by default. */
  name?: string;
  /** The one that the agent has confirmed. */
  quote: MusicQuote;
  /** Null for a composition. */
  audio: MusicSourceAudio | null;
  /** The receipt of an earlier upload of the same recording. */
  uploadReceipt?: MusicUploadReceipt | null;
  /** Called once it is known which order the agent means. */
  onBegin?: () => void;
  onUploading?: (isUploading: boolean) => void;
  onUploaded?: (receipt: MusicUploadReceipt) => void;
  /** Something may be paid from now on. */
  onCreateAttempt?: () => void;
  /** The agent still wants it. */
  isCurrent: () => boolean;
  /** See `Payment`. */
  check?: Payment<MusicOrderRequest>["check"];
  show: (outcome: MusicOutcome) => boolean | Promise<boolean>;
}

/** The agent has resumed an earlier order, so its outcome says nothing about the form, its recording and its quote. */
export const isOfEarlierOrder = (
  { isResumed, order }: SentOutcome<MusicOrderRequest>,
  quote: MusicQuote | null,
): boolean => isResumed && order.quote !== quote?.quoteId;

const EXPIRED = "انتهت صلاحية السعر. اعرض السعر مجددًا.";
const CONFIRM_AGAIN =
  "لم تتأكد نتيجة الطلب بعد. راجع مكتبتك، أو أكّد الطلب نفسه من جديد لمتابعته دون أن تدفع مرة أخرى.";
const MAY_BE_PAID = "لم تتأكد نتيجة الطلب، وربما تم دفعه. ابحث عنه في مكتبتك قبل أن تطلبه من جديد.";

/** For an order whose outcome is open. The studio keeps its quote, so that confirming it again is the same order. */
export function unconfirmedText(outcome: SentSong, quote: MusicQuote | null): string {
  const { reply, order, name } = outcome;
  const advice = order.isRepeatRefused ? MAY_BE_PAID : CONFIRM_AGAIN;
  const notice = withRefusal(sanitizeError(refusalReason(reply), ""), advice);
  return isOfEarlierOrder(outcome, quote) ? withOrderName(name, notice) : notice;
}

/** The server no longer accepts the upload, so the next order must upload the recording again. */
export const REFUSED_PROOF = ["MUSIC_UPLOAD_PROOF_EXPIRED", "MUSIC_UPLOAD_PROOF_INVALID"];
/** The server has refunded the order, whether the request is its first or a repeated one. */
const REFUNDED = "MUSIC_CREATE_REJECTED_REFUNDED";
/** With these codes the server refuses the order itself, whatever the reply's status. */
const ORDER_REFUSALS = ["INSUFFICIENT_MUSIC_POINTS", "MUSIC_SOURCE_UNAVAILABLE", ...REFUSED_PROOF];

/** Places a confirmed order of the studio. A recording of the phone is uploaded first. */
export async function submitMusicCover(submission: MusicSubmission): ReturnType<typeof pay> {
  const { audio } = submission;
  if (!audio || audio.kind === "generated") return pay(submission, null);
  const release = retainLocalFile(audio.uri);
  try {
    return await pay(submission, audio);
  } finally {
    await release();
  }
}

function pay(submission: MusicSubmission, recording: PhoneRecording | null) {
  const { scope, operation, quote, base, title, name = title, isCurrent } = submission;
  const { onBegin, onCreateAttempt } = submission;
  const summary = {
    what: orderName(operationTitle(operation), name),
    price: formatMoney(quote.price, quote.currency),
    description: submission.description,
  };
  let failureCode = "";
  let isQuoteRefused = false;

  const prepare: Payment<MusicOrderRequest>["prepare"] = async ({ request }) => {
    onBegin?.();
    // Only new orders come here: an open one is resumed at its own price.
    isQuoteRefused = hasExpired(quote);
    if (isQuoteRefused) throw new Error(EXPIRED);
    if (!recording) return request;
    try {
      const receipt =
        submission.uploadReceipt ?? (await upload(submission, recording, () => (isQuoteRefused = true)));
      return { ...request, body: { ...request.body, ...receipt } };
    } catch (error) {
      failureCode = musicErrorCode(error);
      throw error;
    }
  };

  return payOnce<MusicOrderRequest>({
    scope,
    service: MUSIC_SERVICE,
    subject: operation,
    summary,
    quote: quote.quoteId,
    request: { body: { ...base, quoteId: quote.quoteId }, title, recording },
    isWanted: isCurrent,
    prepare,
    async send(order, isResumed) {
      const { id, request } = order;
      if (isResumed) onBegin?.();
      onCreateAttempt?.();
      if (recording) await takeUnsentOrder(scope);
      const reply = await API.createAiMusicCover({ ...request.body, client_trx_id: id });
      await noteLibraryId(scope, order, getTaskInfo(reply).orderId);
      return replyCode(reply) === REFUNDED ? { ...reply, refunded: true } : reply;
    },
    check: submission.check,
    stateOf: (reply) =>
      ORDER_REFUSALS.includes(replyCode(reply)) && !isDone(reply) ? "refused" : orderState(reply),
    async show(outcome) {
      if (outcome.kind !== "unsent") {
        return submission.show({ ...outcome, name: toldApart(outcome.order.summary, [summary]).what });
      }
      const isShown = await submission.show({ ...outcome, code: failureCode, isQuoteRefused });
      if (isShown) await takeUnsentOrder(scope);
      return isShown;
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
    const prepareId = text(replyData(reply).prepareId) || text(reply.prepareId);
    const uploaded = uploadAudio(getUploadSlot(reply), recording).then((finished) => {
      const receipt = { upload: finished, prepareId };
      // Another song with the same recording can use the upload, too, as it can take minutes.
      onUploaded?.(receipt);
      return receipt;
    });
    // Once the order was given up, the app stops waiting for its upload, as nobody can sign out until then.
    return await waitWhile(isCurrent, uploaded);
  } finally {
    onUploading?.(false);
  }
}
