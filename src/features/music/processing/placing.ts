import { text } from "../../../lib/text";
import { asList } from "../../../lib/values";
import { API } from "../../../services/api";
import { forgetPaidAttempt } from "../../../services/paidAttempts";
import { isDone, isUncertain, replyData, type ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { beginWork } from "../../../services/workUnderWay";
import { lyricVideoDesign, type LyricTimingWord, type LyricVideoJob } from "../../lyrics/video";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import type { LoadHistory } from "../orders/ordersState";
import { REFUSED_PROOF, submitMusicCover, UNCONFIRMED } from "../orders/submitMusicCover";
import type { MusicPlaybackSource } from "../playback/linkRenewal";
import { sanitizeError } from "../replies/formats";
import { replyCode, replyError } from "../replies/musicError";
import { getHistoryItems, normalizeTaskStatus, type MusicOrder } from "../replies/musicOrders";
import { getResults } from "../replies/musicTracks";
import { getQuoteInfo, getTaskInfo, type MusicQuote } from "../replies/readReply";
import type { MusicSourceAudio } from "../source/musicSource";
import type { MusicSource } from "../source/useAiMusicSource";
import { processingRequest, timingOf, type MusicProcessingComposer } from "./openRequest";

/** What the studio knows and does at the moment of a press. */
export interface ProcessingOptions extends Pick<
  MusicSource,
  "readUpload" | "rememberUpload" | "discardUpload"
> {
  catalog: MusicCoverCatalog | null;
  history: readonly MusicOrder[];
  /** Gives the list as it is now; null when it cannot be loaded. */
  loadHistory: LoadHistory;
  /** "auto": music points first, then the wallet. */
  paymentMethod: "auto" | "wallet";
  /** A link to the track that has not run out. */
  downloadLink: (source: MusicPlaybackSource) => Promise<string>;
  /** The order was accepted, or was there before and isn't over: the library follows it. */
  onSubmitted: (reply: ReplyEnvelope, audio: MusicSourceAudio | null) => void;
  /** Something may have been paid. */
  onReconcile: () => Promise<void>;
  /** The words are timed: the video can be made. */
  onTimelineReady: (job: LyricVideoJob) => void;
}

/** A press on the main button. The request stays open until it has come to something. */
export interface RunningProcess {
  scope: AccountScope;
  /** The request as it was pressed. */
  opened: MusicProcessingComposer;
  options: ProcessingOptions;
  isHere: () => boolean;
  amend: (patch: Partial<MusicProcessingComposer>) => void;
  /** The order goes out. */
  onSending: () => void;
  /** Closes the request. */
  finish: () => void;
  /** The order has paid for the timing of the track's words. */
  keepTiming: (orderId: string) => void;
  handOverPicture: () => string;
}

const WORDLESS = "تم حفظ الطلب ولكن تعذر فتح توقيت الكلمات. أعد المحاولة من هنا دون خصم جديد.";

export async function askPrice(running: RunningProcess): Promise<void> {
  const { opened, options, isHere, amend } = running;
  const { paymentMethod } = options;
  if (opened.operation === "lyrics_timing") {
    const reusableTimingOrderId = await findBoughtTiming(running);
    if (!isHere()) return;
    if (reusableTimingOrderId) {
      amend({ reusableTimingOrderId, error: "" });
      return;
    }
  }
  const reply = await API.quoteAiMusicCover({ ...processingRequest(opened), paymentMethod });
  if (!isHere()) return;
  if (!isDone(reply)) throw replyError(reply, "تعذر احتساب السعر.");
  const data = replyData(reply);
  if (data.alreadyConverted && data.orderId) {
    await showExisting(running, data);
    return;
  }
  const quote = getQuoteInfo(reply);
  if (!quote.quoteId || quote.price <= 0) throw new Error("تعذر اعتماد السعر.");
  amend({ quote: { ...quote, paymentMethod }, error: "" });
}

/** The list that the request was opened with may be older than the purchase, or from before one on another phone. */
async function findBoughtTiming({ opened, options }: RunningProcess): Promise<string> {
  const reply = await options.loadHistory({ silent: true });
  if (!reply) throw new Error("تعذر التأكد من أن توقيت الكلمات لم يُشترَ من قبل. حاول مرة أخرى.");
  return timingOf(getHistoryItems(reply), opened.sourceOrderId, opened.sourceAudioId);
}

/** The same was ordered before, so there is nothing to pay. */
async function showExisting(running: RunningProcess, order: ReplyEnvelope): Promise<void> {
  const { options, isHere, amend, finish } = running;
  settle(running);
  if (normalizeTaskStatus(order.status) !== "completed") {
    finish();
    options.onSubmitted(order, null);
    void options.onReconcile();
    return;
  }
  const orderId = text(order.orderId);
  const reply = await API.checkAiMusicCover({ orderId });
  if (!isHere()) return;
  const tracks = isDone(reply) ? getResults(reply) : [];
  if (!tracks.length) throw new Error("تعذر جلب الملف المحوّل. حاول مرة أخرى.");
  amend({ ready: { orderId, tracks }, error: "" });
}

export async function confirmOrder(running: RunningProcess, quote: MusicQuote): Promise<void> {
  const { scope, opened, options, isHere, amend, onSending, finish } = running;
  const { audio } = opened;
  const endWork = beginWork();
  try {
    const outcome = await submitMusicCover({
      ...{ scope, quote, audio, isCurrent: isHere, onSending },
      base: processingRequest(opened),
      paymentMethod: options.paymentMethod,
      uploadReceipt: audio && options.readUpload(audio),
      onUploaded: (receipt) => audio && options.rememberUpload(audio, receipt),
    });
    if (!outcome) return;
    // Also for who has left the studio.
    void options.onReconcile();
    if (!isHere()) return;

    const { reply, markSeen } = outcome;
    if (isUncertain(reply)) {
      amend({ error: UNCONFIRMED });
    } else if (!isDone(reply)) {
      await markSeen();
      if (REFUSED_PROOF.includes(replyCode(reply))) options.discardUpload();
      throw replyError(reply, "تعذر بدء العملية.");
    } else if (opened.operation === "lyrics_timing") {
      await makeVideo(running, getTaskInfo(reply).orderId, WORDLESS, reply);
    } else {
      finish();
      options.onSubmitted(reply, audio);
      await markSeen();
    }
  } finally {
    endWork();
  }
}

/** The timing was paid for before. */
export async function recallTiming(running: RunningProcess): Promise<void> {
  const orderId = running.opened.reusableTimingOrderId;
  await makeVideo(running, orderId, "تعذر استرجاع توقيت الكلمات.");
}

/**
 * Until its words are there the order counts as open and can be asked again, so that nobody pays for them twice.
 * `created` is the reply to an order that was just placed.
 */
async function makeVideo(
  running: RunningProcess,
  orderId: string,
  wordless: string,
  created: ReplyEnvelope = {},
): Promise<void> {
  const { opened, options, isHere, amend, finish, keepTiming, handOverPicture } = running;
  const reply = wordsOf(created).length
    ? created
    : await API.checkAiMusicCover({ orderId, includeLyrics: true });
  if (!isHere()) return;
  const words = wordsOf(reply);
  const hasFailed = isDone(reply) && normalizeTaskStatus(getTaskInfo(reply).status) === "failed";
  if (words.length || hasFailed) settle(running);
  if (words.length) {
    const { sourceUrl: audioUrl, sourceTitle: title, sourceOrderId, sourceAudioId } = opened;
    const song = { streamUrl: audioUrl, generatedOrderId: sourceOrderId, generatedAudioId: sourceAudioId };
    const freshAudioUrl = () => options.downloadLink(song);
    keepTiming(orderId);
    handOverPicture();
    finish();
    options.onTimelineReady({
      ...lyricVideoDesign(opened),
      ...{ audioUrl, freshAudioUrl, words, sourceLyrics: "", orderId, title },
    });
  } else if (hasFailed) {
    void options.onReconcile();
    const error = sanitizeError(replyData(reply).message, "تعذر توقيت كلمات هذه الأغنية.");
    amend({ quote: null, reusableTimingOrderId: "", error });
  } else {
    amend({ quote: null, reusableTimingOrderId: orderId, error: wordless });
  }
}

/** The export reads them with care. */
const wordsOf = (reply: ReplyEnvelope) => asList(replyData(reply).alignedWords) as LyricTimingWord[];

/** The outcome is known: the next such order is a new one. */
function settle({ scope, opened }: RunningProcess): void {
  void forgetPaidAttempt(scope, processingRequest(opened)).catch(() => undefined);
}
