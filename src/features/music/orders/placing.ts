import { errorText } from "../../../lib/errors";
import { waitAtMost } from "../../../lib/waitAtMost";
import { dismissKeyboard } from "../../../platform/keyboard";
import { API } from "../../../services/api";
import { isDone, isUncertain, replyText, type ReplyEnvelope } from "../../../services/replies";
import { stableStringify } from "../../../services/requests/canonicalJson";
import { captureAttention } from "../../../ui/attention";
import { type MusicCoverRequest, sameSong } from "../form/musicRequest";
import { sanitizeError } from "../replies/formats";
import { replyCode, replyError } from "../replies/musicError";
import { getQuoteInfo } from "../replies/readReply";
import { recordingTitle, type MusicSourceAudio } from "../source/musicSource";
import type { MusicSource } from "../source/useAiMusicSource";
import type { createFollowing } from "./following";
import { bringUpToDate, type LoadHistory, type MusicOrdersOwner, type MusicOrdersStore } from "./ordersState";
import { REFUSED_PROOF, submitMusicCover, unconfirmedText } from "./submitMusicCover";
import { takeUnsentOrder } from "./unsentOrder";

/** What stands in the studio at the moment of a press. */
export interface MusicDraftOrder {
  request: MusicCoverRequest;
  /** "auto": music points first, then the wallet. */
  paymentMethod: "auto" | "wallet";
  /** Why it cannot be priced; empty when it can. */
  problem: string;
  /** The server takes such orders now. */
  isOffered: boolean;
  source: Pick<
    MusicSource,
    | "audio"
    | "picking"
    | "readUpload"
    | "rememberUpload"
    | "discardUpload"
    | "clearAudio"
    | "adoptUploadedSource"
  >;
  loadHistory: LoadHistory;
}

interface PlacedOrder {
  draft: MusicDraftOrder;
  recording: MusicSourceAudio | null;
  /** The person has not turned to anything else since. */
  isUntouched: () => boolean;
}

const LEFT = "توقف رفع التسجيل قبل أن يكتمل، فلم يُرسل طلبك الأخير ولم يُخصم شيء.";
const CHANGED = "تغيّرت الأغنية أثناء رفع التسجيل، فلم يُرسل الطلب ولم يُخصم شيء.";
/** A failure is told after the lists are up to date, but not much later. */
const PATIENCE_MS = 5000;

/** A price holds for exactly this. */
export const orderKeyOf = ({ request, paymentMethod, source: { audio } }: MusicDraftOrder): string =>
  stableStringify([paymentMethod, fileOf(audio), request]) ?? "";

const fileOf = (audio: MusicSourceAudio | null) => (audio && audio.kind === undefined ? audio.uri : null);

/** Asks for a price, and orders once it is confirmed. */
export function createPlacing(
  store: MusicOrdersStore,
  owner: MusicOrdersOwner,
  following: ReturnType<typeof createFollowing>,
) {
  const { snapshot, update, isStillHere, showNotice } = store;

  /** Whether the press counts; what is missing is told. */
  function canBegin({ source, problem }: MusicDraftOrder): boolean {
    const { quoting, creating } = snapshot();
    if (quoting || creating || source.picking) return false;
    dismissKeyboard();
    if (problem) update({ formError: problem });
    return !problem;
  }

  async function requestQuote(draft: MusicDraftOrder): Promise<void> {
    if (!canBegin(draft)) return;
    if (!draft.isOffered) {
      showNotice("الخدمة غير متاحة حاليًا.");
      return;
    }
    const isSameRequest = store.watchRequest();
    const isCurrent = () => isStillHere() && isSameRequest();
    update({ quoting: true, quote: null, formError: "", notice: "" });
    try {
      const { request, paymentMethod } = draft;
      const reply = await API.quoteAiMusicCover({ ...request, paymentMethod });
      if (!isCurrent()) return;
      if (!isDone(reply)) throw replyError(reply, "تعذر احتساب السعر.");
      const quote = getQuoteInfo(reply);
      if (!quote.quoteId || quote.price <= 0) throw new Error("تعذر اعتماد السعر النهائي.");
      update({ quote: { ...quote, key: orderKeyOf(draft) } });
    } catch (error) {
      if (isCurrent()) showNotice(sanitizeError(errorText(error, ""), "تعذر احتساب السعر حاليًا."));
    } finally {
      if (isSameRequest()) update({ quoting: false });
    }
  }

  async function createCover(draft: MusicDraftOrder): Promise<void> {
    if (!canBegin(draft)) return;
    const { quote } = snapshot();
    if (quote?.key !== orderKeyOf(draft)) {
      showNotice("اعرض السعر قبل تنفيذ الطلب.");
      return;
    }
    update({ creating: true, formError: "", notice: "" });
    const { request, source } = draft;
    const recording = "operation" in request ? null : source.audio;
    const isSameRequest = store.watchRequest();
    let attention = captureAttention();
    const reply = await submitMusicCover({
      scope: owner.scope,
      quote,
      base: request,
      order: sameSong(request),
      audio: recording,
      uploadReceipt: recording && source.readUpload(recording),
      onBegin() {
        attention = captureAttention();
      },
      onUploading: (uploading) => update({ uploading }),
      onUploaded: (receipt) => recording && source.rememberUpload(recording, receipt),
      isCurrent: () => isStillHere() && isSameRequest(),
      tell: (outcome) =>
        tell(outcome, { draft, recording, isUntouched: () => isSameRequest() && attention.isKept() }),
    });
    update({ creating: false });
    if (!reply) await tellUnsent(CHANGED);
  }

  /** The order was given up while its recording was being sent. */
  async function tellUnsent(notice = LEFT): Promise<void> {
    if (isStillHere() && (await takeUnsentOrder(owner.scope))) showNotice(notice);
  }

  /** Whether somebody was there to see it. */
  async function tell(
    reply: ReplyEnvelope,
    { draft, recording, isUntouched }: PlacedOrder,
  ): Promise<boolean> {
    const { source, loadHistory } = draft;
    // Also for who has left the studio.
    const updated = bringUpToDate(owner, loadHistory);
    if (isDone(reply) && !isUncertain(reply)) {
      if (!isStillHere()) return false;
      update({ quote: null });
      const title = draft.request.title ?? recordingTitle(recording?.fileName ?? "");
      following.follow(reply, recording, { source, title, isUntouched: isUntouched() });
      return true;
    }
    await waitAtMost(PATIENCE_MS, updated);
    if (!isStillHere()) return false;
    if (!isUncertain(reply)) {
      showRefusal(reply, source);
      return true;
    }
    // The library, where the person is told to look, must not open on the last customer's song.
    update({ focusedOrderId: "", expandedOrder: "" });
    showNotice(unconfirmedText(reply));
    return true;
  }

  function showRefusal(reply: ReplyEnvelope, source: MusicDraftOrder["source"]): void {
    const code = replyCode(reply);
    const isOverUpload = REFUSED_PROOF.includes(code);
    if (isOverUpload) source.discardUpload();
    // The refusal may be about the price's age, which only the server judges.
    if (!isOverUpload && !reply.retryable) update({ quote: null });
    if (code === "MUSIC_SOURCE_UNAVAILABLE") source.clearAudio();
    showNotice(sanitizeError(replyText(reply, ""), "تعذر إنشاء الكوفر حاليًا."));
  }

  return { requestQuote, createCover, tellUnsent };
}
