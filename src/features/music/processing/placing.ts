import { text } from "../../../lib/text";
import { asList } from "../../../lib/values";
import { API } from "../../../services/api";
import { openPaidAttempt, settleShownAttempt } from "../../../services/paidAttempts";
import { isDone, isUncertain, replyData, replyText, type ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { lyricVideoDesign, type LyricTimingWord, type LyricVideoJob } from "../../lyrics/video";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import type { LoadHistory } from "../orders/ordersState";
import { REFUSED_PROOF, submitMusicCover, unconfirmedText } from "../orders/submitMusicCover";
import type { MusicPlaybackSource } from "../playback/linkRenewal";
import { sanitizeError } from "../replies/formats";
import { replyCode, replyError } from "../replies/musicError";
import { getHistoryItems, normalizeTaskStatus, type MusicOrder } from "../replies/musicOrders";
import { getResults } from "../replies/musicTracks";
import { getQuoteInfo, getTaskInfo, type MusicQuote } from "../replies/readReply";
import type { MusicSourceAudio } from "../source/musicSource";
import type { MusicSource } from "../source/useAiMusicSource";
import { processingRequest, sameProcess, timingOf, type MusicProcessingComposer } from "./openRequest";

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
  /** A link to the track that has not run out; `hasRunOut` says that the last one has after all. */
  downloadLink: (source: MusicPlaybackSource, hasRunOut: boolean) => Promise<string>;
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
  /** The order has paid for the timing of the track's words; empty when it came to nothing. */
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
  if (normalizeTaskStatus(order.status) !== "completed") {
    finish();
    options.onSubmitted(order, null);
    void options.onReconcile();
    await settle(running);
    return;
  }
  const orderId = text(order.orderId);
  const reply = await API.checkAiMusicCover({ orderId });
  if (!isHere()) return;
  const tracks = isDone(reply) ? getResults(reply) : [];
  if (!tracks.length) throw new Error("تعذر جلب الملف المحوّل. حاول مرة أخرى.");
  amend({ ready: { orderId, tracks }, error: "" });
  await settle(running);
}

export async function confirmOrder(running: RunningProcess, quote: MusicQuote): Promise<void> {
  const { scope, opened, options, isHere, amend, onSending } = running;
  const { audio } = opened;
  await submitMusicCover({
    scope,
    quote,
    audio,
    isCurrent: isHere,
    onSending,
    base: processingRequest(opened),
    order: sameProcess(opened),
    paymentMethod: options.paymentMethod,
    uploadReceipt: audio && options.readUpload(audio),
    onUploading(isUploading) {
      if (isHere()) amend({ isUploading });
    },
    onUploaded: (receipt) => audio && options.rememberUpload(audio, receipt),
    tell: (reply) => tellOutcome(running, reply),
  });
}

/** Whether somebody was there to see it. Until its words are there, the timing of a song has come to nothing yet. */
async function tellOutcome(running: RunningProcess, reply: ReplyEnvelope): Promise<boolean> {
  const { opened, options, isHere, amend, finish } = running;
  // Also for who has left the studio.
  void options.onReconcile();
  if (!isHere()) return false;
  if (isUncertain(reply)) {
    amend({ error: unconfirmedText(reply) });
    return true;
  }
  if (!isDone(reply)) {
    if (REFUSED_PROOF.includes(replyCode(reply))) options.discardUpload();
    const error = sanitizeError(replyText(reply, ""), "تعذر بدء العملية.");
    amend({ error, ...(!reply.retryable && { quote: null }) });
    return true;
  }
  if (opened.operation === "lyrics_timing") {
    return makeVideo(running, getTaskInfo(reply).orderId, WORDLESS, reply);
  }
  finish();
  options.onSubmitted(reply, opened.audio);
  return true;
}

/** The timing was paid for before. */
export async function recallTiming(running: RunningProcess): Promise<void> {
  const orderId = running.opened.reusableTimingOrderId;
  if (await makeVideo(running, orderId, "تعذر استرجاع توقيت الكلمات.")) await settle(running);
}

/** Whether the order has come to an end. `created` is the reply to one that was just placed. */
async function makeVideo(
  running: RunningProcess,
  orderId: string,
  wordless: string,
  created: ReplyEnvelope = {},
): Promise<boolean> {
  const { opened, options, isHere, amend, finish, keepTiming, handOverPicture } = running;
  const reply = wordsOf(created).length
    ? created
    : await API.checkAiMusicCover({ orderId, includeLyrics: true });
  if (!isHere()) return false;
  const words = wordsOf(reply);
  const hasFailed = isDone(reply) && normalizeTaskStatus(getTaskInfo(reply).status) === "failed";
  keepTiming(hasFailed ? "" : orderId);
  if (words.length) {
    const { song, sourceTitle: title } = opened;
    const freshAudioUrl = (hasRunOut: boolean) => options.downloadLink(song ?? {}, hasRunOut);
    handOverPicture();
    finish();
    options.onTimelineReady({
      ...lyricVideoDesign(opened),
      audioUrl: song?.downloadUrl ?? "",
      freshAudioUrl,
      words,
      sourceLyrics: "",
      orderId,
      title,
    });
  } else if (hasFailed) {
    void options.onReconcile();
    const error = sanitizeError(replyData(reply).message, "تعذر توقيت كلمات هذه الأغنية.");
    amend({ quote: null, reusableTimingOrderId: "", error });
  } else {
    amend({ quote: null, reusableTimingOrderId: orderId, error: wordless });
  }
  return words.length > 0 || hasFailed;
}

/** The export reads them with care. */
const wordsOf = (reply: ReplyEnvelope) => asList(replyData(reply).alignedWords) as LyricTimingWord[];

/** The person has seen what became of the order: the next such one is a new one. */
async function settle({ scope, opened }: RunningProcess): Promise<void> {
  const order = sameProcess(opened);
  const open = await openPaidAttempt(scope, order).catch(() => null);
  if (open) await settleShownAttempt(scope, order, open.id);
}
