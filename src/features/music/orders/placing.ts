import { serverTime } from "../../../lib/dates";
import { errorText } from "../../../lib/errors";
import { waitAtMost } from "../../../lib/waitAtMost";
import { dismissKeyboard } from "../../../platform/keyboard";
import { API } from "../../../services/api";
import { isDone, isUncertain } from "../../../services/replies";
import { stableStringify } from "../../../services/requests/canonicalJson";
import { beginWork } from "../../../services/workUnderWay";
import type { MusicCoverRequest } from "../form/musicRequest";
import { sanitizeError } from "../replies/formats";
import { MusicError, musicErrorCode, replyError } from "../replies/musicError";
import { getQuoteInfo, type MusicQuote } from "../replies/readReply";
import type { MusicSourceAudio } from "../source/musicSource";
import type { MusicSource } from "../source/useAiMusicSource";
import type { createFollowing } from "./following";
import { bringUpToDate, type LoadHistory, type MusicOrdersOwner, type MusicOrdersStore } from "./ordersState";
import { REFUSED_PROOF, submitMusicCover, UNCONFIRMED } from "./submitMusicCover";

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

const SPENT_QUOTE = ["MUSIC_CREATE_REJECTED_REFUNDED", "INSUFFICIENT_MUSIC_POINTS"];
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
    const endWork = beginWork();
    try {
      await order(draft, quote);
    } catch (error) {
      if (isStillHere()) showFailure(error, draft);
    } finally {
      endWork();
      update({ creating: false });
    }
  }

  async function order({ request, source, loadHistory }: MusicDraftOrder, quote: MusicQuote): Promise<void> {
    const recording = "operation" in request ? null : source.audio;
    const isSameRequest = store.watchRequest();
    const outcome = await submitMusicCover({
      scope: owner.scope,
      quote,
      base: request,
      audio: recording,
      uploadReceipt: recording && source.readUpload(recording),
      onUploaded: (receipt) => recording && source.rememberUpload(recording, receipt),
      isCurrent: () => isStillHere() && isSameRequest(),
    });
    if (!outcome) return;
    // Also for who has left the studio.
    const updated = bringUpToDate(owner, loadHistory);
    if (!isStillHere()) return;

    const { reply, markSeen } = outcome;
    const isUnclear = isUncertain(reply);
    if (isDone(reply) && !isUnclear) {
      const isUntouched = isSameRequest();
      update({ quote: null });
      following.follow(reply, recording, { source, isUntouched });
      await markSeen();
      return;
    }
    await waitAtMost(PATIENCE_MS, updated);
    if (isUnclear) throw new MusicError(UNCONFIRMED);
    await markSeen();
    // The server judges a price's age: the phone's clock may be wrong. This one may have been too old for it.
    const expiresAt = serverTime(quote.expiresAt);
    if (expiresAt && expiresAt <= Date.now()) update({ quote: null });
    throw replyError(reply, "تعذر إنشاء الكوفر.");
  }

  function showFailure(error: unknown, { source }: MusicDraftOrder): void {
    const code = musicErrorCode(error);
    if (SPENT_QUOTE.includes(code)) update({ quote: null });
    if (REFUSED_PROOF.includes(code)) source.discardUpload();
    if (code === "MUSIC_SOURCE_UNAVAILABLE") source.clearAudio();
    showNotice(sanitizeError(errorText(error, ""), "تعذر إنشاء الكوفر حاليًا."));
  }

  return { requestQuote, createCover };
}
