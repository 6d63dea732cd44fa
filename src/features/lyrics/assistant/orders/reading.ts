import { createLatestOnly } from "../../../../lib/latestOnly";
import { waitAtMost } from "../../../../lib/waitAtMost";
import { API } from "../../../../services/api";
import {
  isMusicDiscoveryFresh,
  loadMusicDiscovery,
  readMusicDiscovery,
} from "../../../ai/shared/discovery/musicDiscovery";
import {
  applyOwnerRejectedReviewEdits,
  assistantOutputLimit,
  type AssistantResult,
  assistantRecoveryOrder,
  canApplyMusicAssistantResult,
  hasAssistantEnded,
  isSameLyrics,
  musicAssistantRefundNotice,
  replacedLyrics,
} from "../../engine";
import { styleModeOf } from "../request/assistantInput";
import { type AssistantStore, messageOf } from "./assistantStore";
import { handledResults, noteHandledResult } from "./handledResults";
import type { SentOrder } from "./orderReference";
import { ordersIn, resultsIn } from "./replies";
import { fitsLyrics, isArchived, resultOf } from "./results";

const HISTORY = { limit: 20 };
/** Before a price is requested, the list of results is loaded again if it is older than this. */
const JUST_NOW_MS = 60_000;
/** The maximum time that a price request waits for that list. */
const PATIENCE_MS = 8000;

const PAID_BEFORE =
  "تم دفع ثمن تحسين هذه الكلمات من قبل، وهذه نتيجته دون أن تدفع مرة أخرى. إن أردت تحسينًا آخر فارجع إلى المساعد واضغط «عرض السعر».";

/** Lists, opens and applies the results of paid orders. */
export function createResultReading(store: AssistantStore) {
  const { snapshot, update, isStillHere } = store;
  const { discoveryScope } = store.studio();
  const loads = createLatestOnly();
  let lastLoad: Promise<void> = Promise.resolve();

  /** Always asks the server, as the account's other phone may have ordered. Known results are shown meanwhile. */
  function loadResults(): Promise<void> {
    lastLoad = askForResults();
    return lastLoad;
  }

  async function askForResults(): Promise<void> {
    const isNewest = loads.start();
    const isQuiet = store.captureQuiet();
    const isCurrent = () => isStillHere() && isNewest();
    const held = () => resultsIn(ordersIn(readMusicDiscovery(discoveryScope, "assistant-history")));
    const { results } = snapshot();
    update({ resultsState: "loading", results: results.length ? results : held() });
    try {
      const load = () => API.historyAiMusicAssistant(HISTORY);
      const reply = await loadMusicDiscovery(discoveryScope, "assistant-history", load, { force: true });
      if (!isCurrent()) return;
      const orders = ordersIn(reply);
      const openOrders = orders.filter((order) => !hasAssistantEnded(order));
      update({ results: resultsIn(orders), openOrders, resultsState: "ready" });
      if (isQuiet()) recover(orders);
    } catch {
      if (isCurrent()) update({ resultsState: "error" });
    }
  }

  /** A result for the lyrics in the form that was paid for, maybe on another phone, and neither applied nor closed here. */
  async function findUnused(): Promise<SentOrder | undefined> {
    const isNew = isMusicDiscoveryFresh(discoveryScope, "assistant-history", JUST_NOW_MS);
    if (!isNew && snapshot().resultsState !== "loading") void loadResults();
    await waitAtMost(PATIENCE_MS, lastLoad);
    const handled = await handledResults(store.library.scope);
    const input = store.input();
    return snapshot().results.find(
      (order) =>
        isSameLyrics(order.originalLyrics, input.lyrics) &&
        (resultOf(order).styleMode || "suggest") === styleModeOf(input) &&
        !isArchived(order) &&
        !handled.includes(order.orderId),
    );
  }

  /** Opens the result of `findUnused`, if there is one and the user still wants better lyrics for the song. */
  async function openPaidBefore(isStillMeant: () => boolean): Promise<boolean> {
    const paidBefore = await findUnused();
    if (!paidBefore || !isStillMeant()) return false;
    openResult(paidBefore);
    update({ notice: PAID_BEFORE });
    return true;
  }

  /** Shows the outcome of the last order, unless the user has already started another one. */
  function recover(orders: readonly SentOrder[]): void {
    const [newest] = orders;
    const failed = newest?.status === "refunded" ? newest : null;
    if (failed) update({ lastFailure: failed });
    const { busy, quote, draftRun } = snapshot();
    if (busy || quote || draftRun || store.shownOrder()) return;
    const open = assistantRecoveryOrder(null, orders);
    if (open) update({ order: open });
    else if (failed && isSameLyrics(failed.originalLyrics, store.input().lyrics)) {
      update({ order: failed, notice: musicAssistantRefundNotice(failed) });
    }
  }

  /** Marks the sheet as open. Returns the function that marks it as closed. */
  function openPanel(): () => void {
    update({ isPanelOpen: true });
    const { order } = snapshot();
    // An outcome that arrived while the sheet was closed is read now, unless another song is in the form.
    const isShown = order !== null && fitsLyrics(order, store.input().lyrics);
    if (isShown && hasAssistantEnded(order)) void store.closeRead(order);
    return () => update({ isPanelOpen: false });
  }

  function openResult(order: SentOrder): void {
    update({ reading: { order, inputSignature: store.signature() }, notice: "" });
    void store.closeRead(order);
  }

  function closeResult(): void {
    const { reading } = snapshot();
    if (reading) void noteHandledResult(store.library.scope, reading.order.orderId);
    update({ reading: null });
  }

  /** Returns true once the lyrics are in the form. */
  function apply(stylePrompt = "", editIds: readonly string[] = []): true | undefined {
    const { reading, busy } = snapshot();
    if (!reading || busy || !isStillHere()) return;
    const { lyrics } = store.input();
    const preview = resultOf(reading.order);
    if (!fitsLyrics(reading.order, lyrics)) {
      update({
        reading: null,
        notice: "تغيّر نص الأغنية؛ النتيجة القديمة محفوظة في سجل عمليات المساعد.",
      });
      return;
    }
    const replaced = replacedLyrics(lyrics, preview.originalLyrics);
    const canBeApplied = (result: AssistantResult) =>
      canApplyMusicAssistantResult(replaced, result.lyrics, assistantOutputLimit(result), result);
    if (!canBeApplied(preview)) {
      update({ notice: "الكلمات الحالية لا تطابق نتيجة المساعد؛ لن نستبدل تعديلاتك." });
      return;
    }
    try {
      const result = applyOwnerRejectedReviewEdits(preview, editIds);
      if (!canBeApplied(result)) throw new Error("تعذّر التحقق من التصحيحات المحددة.");
      const style = result.styleMode === "preserve" ? "" : stylePrompt || result.stylePrompt;
      const options = { acceptedSuggestionIds: [], suppressSuggestions: true };
      store.studio().onApply?.({ ...result, stylePrompt: style }, options);
    } catch (error) {
      update({ notice: messageOf(error) });
      return;
    }
    closeResult();
    // Nothing more needs to be shown about an applied order.
    update({ order: null, notice: isReviewed(preview) ? "" : "تم التحسين." });
    return true;
  }

  return { openPanel, loadResults, openPaidBefore, openResult, closeResult, apply };
}

const isReviewed = ({ textContractVersion }: AssistantResult) => Number(textContractVersion) >= 6;
