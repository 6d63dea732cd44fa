import { text } from "../../../lib/text";
import { asList } from "../../../lib/values";
import { API } from "../../../services/api";
import { isDone, replyData, replyText, type ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { withOrderName } from "../../ai/shared/orderName";
import { lyricVideoDesign, type LyricTimingWord, type LyricVideoJob } from "../../lyrics/video";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import type { LoadHistory } from "../orders/ordersState";
import { closeSeenOrders, type MusicOrderRequest } from "../orders/openMusicOrders";
import {
  isOfEarlierOrder,
  REFUSED_PROOF,
  submitMusicCover,
  unconfirmedText,
  type MusicOutcome,
} from "../orders/submitMusicCover";
import type { MusicPlaybackSource } from "../playback/linkRenewal";
import { sanitizeError } from "../replies/formats";
import { replyCode, replyError } from "../replies/musicError";
import { getHistoryItems, normalizeTaskStatus, type MusicOrder } from "../replies/musicOrders";
import { getResults } from "../replies/musicTracks";
import { getQuoteInfo, getTaskInfo, type MusicQuote } from "../replies/readReply";
import type { MusicSourceAudio } from "../source/musicSource";
import type { MusicSource } from "../source/useAiMusicSource";
import { describeTrackProcess } from "./describeTrackProcess";
import { processingRequest, timingOf, trackOf, type MusicProcessingComposer } from "./openRequest";

/** The state and the actions of the studio at the time of a press. */
export interface ProcessingOptions extends Pick<
  MusicSource,
  "readUpload" | "rememberUpload" | "discardUpload"
> {
  catalog: MusicCoverCatalog | null;
  history: readonly MusicOrder[];
  /** Loads the list of orders. Resolves to null if that fails. */
  loadHistory: LoadHistory;
  /** "auto" pays with music points first, then with the wallet. */
  paymentMethod: "auto" | "wallet";
  /** Returns a valid link to the track. `hasRunOut`: the last link has turned out to be expired. */
  downloadLink: (source: MusicPlaybackSource, hasRunOut: boolean) => Promise<string>;
  /** The order was accepted, or an earlier one is still running. The library follows it. */
  onSubmitted: (reply: ReplyEnvelope, audio: MusicSourceAudio | null) => void;
  /** Something may have been paid. */
  onReconcile: () => Promise<void>;
  /** The words are timed, so the video can be made. */
  onTimelineReady: (job: LyricVideoJob) => void;
}

/** What one press on the main button needs until its outcome is known. */
export interface RunningProcess {
  scope: AccountScope;
  /** The request at the time of the press. */
  opened: MusicProcessingComposer;
  options: ProcessingOptions;
  isHere: () => boolean;
  amend: (patch: Partial<MusicProcessingComposer>) => void;
  /** Called just before the order is sent. */
  onSending: () => void;
  /** Closes the request. */
  finish: () => void;
  /** Remembers which order has paid for timing the track's words. An empty id means that the timing has failed. */
  keepTiming: (track: string, orderId: string) => void;
  handOverPicture: () => string;
}

const OTHER_SENT = "تم إرسال هذا الطلب، ونتيجته في مكتبتك. أما الأغنية المفتوحة الآن فلم تُطلب بعد.";
const WORDLESS = "تم حفظ الطلب ولكن تعذر فتح توقيت الكلمات. أعد المحاولة من هنا دون أن تدفع مرة أخرى.";

export async function askPrice(running: RunningProcess): Promise<void> {
  const { opened, options, isHere, amend } = running;
  const { paymentMethod } = options;
  if (opened.operation === "lyrics_timing") {
    const reusableTimingOrderId = await findBoughtTiming(options, opened);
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

/** Loads the list again, as the studio's may be older than a purchase on this phone or another one. */
async function findBoughtTiming(
  options: ProcessingOptions,
  { sourceOrderId = "", sourceAudioId = "" }: Partial<MusicProcessingComposer>,
): Promise<string> {
  const reply = await options.loadHistory({ silent: true });
  if (!reply) throw new Error("تعذر التأكد من أن توقيت الكلمات لم يُشترَ من قبل. حاول مرة أخرى.");
  return timingOf(getHistoryItems(reply), sourceOrderId, sourceAudioId);
}

/** Finds a resumed order for timed words although the server refuses its copy. The library doesn't list such orders. */
async function checkTiming(options: ProcessingOptions, request: MusicOrderRequest) {
  const orderId = request.orderId || (await findBoughtTiming(options, request.body).catch(() => ""));
  const reply = orderId ? await API.checkAiMusicCover({ orderId, includeLyrics: true }) : {};
  // The server's reply may lack the id.
  return isDone(reply) ? { ...reply, orderId } : null;
}

/** The track was already converted, so there is nothing to pay. */
async function showExisting(running: RunningProcess, order: ReplyEnvelope): Promise<void> {
  const { options, isHere, amend, finish } = running;
  if (normalizeTaskStatus(order.status) !== "completed") {
    finish();
    options.onSubmitted(order, null);
    void options.onReconcile();
    await closeOrdersOfTrack(running);
    return;
  }
  const orderId = text(order.orderId);
  const reply = await API.checkAiMusicCover({ orderId });
  if (!isHere()) return;
  const tracks = isDone(reply) ? getResults(reply) : [];
  if (!tracks.length) throw new Error("تعذر جلب الملف المحوّل. حاول مرة أخرى.");
  amend({ ready: { orderId, tracks }, error: "" });
  await closeOrdersOfTrack(running);
}

export async function confirmOrder(running: RunningProcess, quote: MusicQuote): Promise<void> {
  const { scope, opened, options, isHere, amend, onSending } = running;
  const { operation, audio, sourceTitle } = opened;
  await submitMusicCover({
    scope,
    operation,
    quote,
    audio,
    isCurrent: isHere,
    onCreateAttempt: onSending,
    base: { ...processingRequest(opened), paymentMethod: options.paymentMethod },
    description: describeTrackProcess(opened),
    title: sourceTitle,
    uploadReceipt: audio && options.readUpload(audio),
    onUploading(isUploading) {
      if (isHere()) amend({ isUploading });
    },
    onUploaded: (receipt) => audio && options.rememberUpload(audio, receipt),
    ...(operation === "lyrics_timing" && { check: ({ request }) => checkTiming(options, request) }),
    show: (outcome) => showOutcome(running, outcome),
  });
}

/** Resolves to false if the agent couldn't see it, or if a song's timed words are paid for but haven't arrived yet. */
async function showOutcome(running: RunningProcess, outcome: MusicOutcome): Promise<boolean> {
  const { opened, options, isHere, amend, finish } = running;
  // Runs even if the agent has left the studio.
  void options.onReconcile();
  if (!isHere()) return false;
  switch (outcome.kind) {
    case "done":
    case "pending": {
      const { reply, order } = outcome;
      if (order.subject === "lyrics_timing") return showTiming(running, reply, order.request);
      if (trackOf(order.request.body) !== trackOf(processingRequest(opened))) {
        // The agent has resumed the order of another song. What he has entered for this one isn't ordered yet.
        amend({ quote: null, error: withOrderName(outcome.name, OTHER_SENT) });
        return true;
      }
      finish();
      options.onSubmitted(reply, order.request.recording);
      return true;
    }
    case "open":
      amend({ error: unconfirmedText(outcome, opened.quote) });
      return true;
    case "unsent":
      amend({ error: refusalText(outcome.reason), ...(outcome.isQuoteRefused && { quote: null }) });
      return true;
    case "refused": {
      const error = refusalText(replyText(outcome.reply, ""));
      if (isOfEarlierOrder(outcome, opened.quote)) {
        amend({ error: withOrderName(outcome.name, error) });
        return true;
      }
      if (REFUSED_PROOF.includes(replyCode(outcome.reply))) options.discardUpload();
      amend({ error, quote: null });
      return true;
    }
  }
}

const refusalText = (reason: string) => sanitizeError(reason, "تعذر بدء العملية.");

async function showTiming(
  running: RunningProcess,
  reply: ReplyEnvelope,
  { body, title }: MusicOrderRequest,
): Promise<boolean> {
  const { opened, amend, keepTiming } = running;
  const { orderId } = getTaskInfo(reply);
  const track = trackOf(body);
  if (!orderId) {
    // Keeps the quote. If it is confirmed again, it is the same order, and the next reply may contain its id.
    amend({ error: WORDLESS });
    return false;
  }
  if (track === trackOf(opened)) return makeVideo(running, orderId, WORDLESS, reply);
  // The agent has resumed the order of another song, whose words don't belong to this one.
  keepTiming(track, orderId);
  amend({
    error: `تم حفظ توقيت كلمات «${title}». افتح «فيديو كلمات» من تلك الأغنية لتصديره دون أن تدفع مرة أخرى.`,
  });
  return true;
}

/** Makes the video with a timing that was paid for before. */
export async function reuseTiming(running: RunningProcess): Promise<void> {
  const orderId = running.opened.reusableTimingOrderId;
  if (await makeVideo(running, orderId, "تعذر استرجاع توقيت الكلمات.")) await closeOrdersOfTrack(running);
}

/** Resolves to true if the order has ended. `created` is the reply to a new order, which may already have the words. */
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
  keepTiming(trackOf(opened), hasFailed ? "" : orderId);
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

/** The items aren't checked here, but by the export. */
const wordsOf = (reply: ReplyEnvelope) => asList(replyData(reply).alignedWords) as LyricTimingWord[];

/** For a track that was already paid for. Closes its open orders, as resuming them later could pay again. */
const closeOrdersOfTrack = ({ scope, opened }: RunningProcess) =>
  closeSeenOrders(
    scope,
    ({ subject, request }) => subject === opened.operation && trackOf(request.body) === trackOf(opened),
  );
