import { errorText } from "../../../lib/errors";
import { waitAtMost } from "../../../lib/waitAtMost";
import { dismissKeyboard } from "../../../platform/keyboard";
import { API } from "../../../services/api";
import type { OrderDescription } from "../../../services/orderDescription";
import { isDone, replyText } from "../../../services/replies";
import { stableStringify } from "../../../services/requests/canonicalJson";
import { captureAttention } from "../../../ui/attention";
import { withOrderName } from "../../ai/shared/orderName";
import type { MusicCoverRequest } from "../form/musicRequest";
import { sanitizeError } from "../replies/formats";
import { replyCode, replyError } from "../replies/musicError";
import { getQuoteInfo } from "../replies/readReply";
import { titlesOfNewOrder } from "../songTitle";
import type { MusicSourceAudio } from "../source/musicSource";
import type { MusicSource } from "../source/useAiMusicSource";
import type { createSongFollowing } from "./followSongs";
import { bringUpToDate, type LoadHistory, type MusicOrdersOwner, type MusicOrdersStore } from "./ordersState";
import {
  isOfEarlierOrder,
  REFUSED_PROOF,
  submitMusicCover,
  unconfirmedText,
  type MusicOutcome,
} from "./submitMusicCover";
import { takeUnsentOrder } from "./unsentOrder";

/** The state of the studio at the time of a press. */
export interface MusicDraftOrder {
  request: MusicCoverRequest;
  description: OrderDescription;
  /** "auto" pays with music points first, then with the wallet. */
  paymentMethod: "auto" | "wallet";
  /** Why it can't be priced, or an empty text. */
  problem: string;
  /** The server accepts such orders now. */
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

const LEFT = "توقف رفع التسجيل قبل أن يكتمل، فلم يُرسل طلبك الأخير ولم يُخصم شيء.";
const CHANGED = "تغيّرت الأغنية أثناء رفع التسجيل، فلم يُرسل الطلب ولم يُخصم شيء.";
/** A failure is shown after the list of orders has been loaded, but at most this much later. */
const PATIENCE_MS = 5000;

/** A price is only valid while this text is unchanged. */
export const orderKeyOf = ({ request, paymentMethod, source: { audio } }: MusicDraftOrder): string =>
  stableStringify([paymentMethod, fileOf(audio), request]) ?? "";

const fileOf = (audio: MusicSourceAudio | null) => (audio && audio.kind === undefined ? audio.uri : null);

/** Prices and places orders. */
export function createSongPlacing(
  store: MusicOrdersStore,
  owner: MusicOrdersOwner,
  following: ReturnType<typeof createSongFollowing>,
) {
  const { snapshot, update, isStillHere, showNotice } = store;

  /** Returns false if the press has no effect. Shows what is missing in the form. */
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
    const { request, description, source } = draft;
    const operation = "operation" in request ? request.operation : "cover";
    const recording = operation === "cover" ? source.audio : null;
    const isSameRequest = store.watchRequest();
    let isUserIdle = captureAttention();
    const outcome = await submitMusicCover({
      scope: owner.scope,
      operation,
      quote,
      base: request,
      description,
      ...titlesOfNewOrder(request, recording),
      audio: recording,
      uploadReceipt: recording && source.readUpload(recording),
      onBegin() {
        isUserIdle = captureAttention();
      },
      onUploading: (uploading) => update({ uploading }),
      onUploaded: (receipt) => recording && source.rememberUpload(recording, receipt),
      isCurrent: () => isStillHere() && isSameRequest(),
      show: (shown) => showOutcome(shown, draft, () => isSameRequest() && isUserIdle()),
    });
    update({ creating: false });
    if (!outcome) await showUnsent(CHANGED);
  }

  /** The order was given up while its recording was being uploaded. */
  async function showUnsent(notice = LEFT): Promise<void> {
    if (isStillHere() && (await takeUnsentOrder(owner.scope))) showNotice(notice);
  }

  /** `isUntouched`: the agent hasn't turned to anything else since. Resolves to false if the agent couldn't see it. */
  async function showOutcome(
    outcome: MusicOutcome,
    { source, loadHistory }: MusicDraftOrder,
    isUntouched: () => boolean,
  ): Promise<boolean> {
    // Runs even if the agent has left the studio.
    const updated = outcome.kind === "unsent" ? undefined : bringUpToDate(owner, loadHistory);
    const isAccepted = outcome.kind === "done" || outcome.kind === "pending";
    if (updated && !isAccepted) await waitAtMost(PATIENCE_MS, updated);
    if (!isStillHere()) return false;
    switch (outcome.kind) {
      case "done":
      case "pending": {
        const { request } = outcome.order;
        const earlierName = isOfEarlierOrder(outcome, snapshot().quote) ? outcome.name : "";
        const options = { source, title: request.title, earlierName, isUntouched: isUntouched() };
        update({ quote: null });
        following.follow(outcome.reply, request.recording, options);
        break;
      }
      case "open":
        // The library, where the agent is told to look, must not open on the last customer's song.
        update({ focusedOrderId: "", expandedOrder: "" });
        showNotice(unconfirmedText(outcome, snapshot().quote));
        break;
      default:
        showRefusal(outcome, source);
    }
    return true;
  }

  function showRefusal(outcome: MusicOutcome, source: MusicDraftOrder["source"]): void {
    const isUnsent = outcome.kind === "unsent";
    const reason = sanitizeError(
      isUnsent ? outcome.reason : replyText(outcome.reply, ""),
      "تعذر إنشاء الكوفر حاليًا.",
    );
    if (!isUnsent && isOfEarlierOrder(outcome, snapshot().quote)) {
      showNotice(withOrderName(outcome.name, reason));
      return;
    }
    const code = isUnsent ? outcome.code : replyCode(outcome.reply);
    const isOverUpload = REFUSED_PROOF.includes(code);
    if (isOverUpload) source.discardUpload();
    // The refusal may be about the price's age, which only the server judges.
    if (isUnsent ? outcome.isQuoteRefused : !isOverUpload) update({ quote: null });
    if (code === "MUSIC_SOURCE_UNAVAILABLE") source.clearAudio();
    showNotice(reason);
  }

  return { requestQuote, createCover, showUnsent };
}
