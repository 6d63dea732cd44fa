import { asRecord, isRecord } from "../../../../lib/values";
import { API } from "../../../../services/api";
import { invalidateMusicDiscovery } from "../../../ai/shared/discovery/musicDiscovery";
import {
  hasAssistantEnded,
  isAssistantUnresolved,
  isSameLyrics,
  musicAssistantRefundNotice,
} from "../../engine";
import { styleModeOf } from "../request/assistantInput";
import { type AssistantStore, messageOf } from "./assistantStore";
import { noteHandledResult } from "./handledResults";
import { dropMissing } from "./missingOrders";
import { type SentOrder, storeReference } from "./orderReference";
import { readOrder, updatedOrder } from "./replies";
import { fitsLyrics, isArchived, noticeOf } from "./results";

const SETTINGS_CHANGED = "تغيّرت إعدادات الأغنية. النتيجة محفوظة في سجل عمليات المساعد.";
const EARLIER_DONE = "اكتمل الطلب السابق؛ نتيجته محفوظة في سجل عمليات المساعد.";

/** Checks the status of orders, and shows and stores it. */
export function createAssistantFollowing(store: AssistantStore, loadResults: () => Promise<void>) {
  const { snapshot, update, isStillHere, library } = store;
  const { discoveryScope } = store.studio();

  const isOfDraft = ({ orderId }: SentOrder) => {
    const { draftRun } = snapshot();
    return draftRun?.orderId === orderId && draftRun.inputSignature === store.signature();
  };

  /** The user is reading a result or has a price to confirm, which a new result must not replace. */
  const isOccupied = () => {
    const { reading, quote } = snapshot();
    return [reading, quote].some((shown) => shown?.inputSignature === store.signature());
  };

  /** Shows the order. A result for the lyrics in the form opens at once. */
  function show(order: SentOrder): void {
    if (!isStillHere()) return;
    update({ order });
    if (order.status === "refunded") update({ lastFailure: order });
    if (order.status !== "success") return;
    update({ lastFailure: null });

    const { lyrics, composition } = store.input();
    const { styleMode } = asRecord(order.result);
    const isForDraft =
      fitsLyrics(order, lyrics) &&
      (styleMode || "suggest") === styleModeOf({ composition }) &&
      (!snapshot().draftRun || isOfDraft(order));
    if (isArchived(order)) {
      update({
        notice: "هذه نتيجة مؤرشفة. الكلمات المحسّنة محفوظة للعرض والنسخ في سجل عمليات المساعد.",
      });
    } else if (!isForDraft) {
      update({ notice: isSameLyrics(order.originalLyrics, lyrics) ? SETTINGS_CHANGED : EARLIER_DONE });
    } else if (isRecord(order.result) && !isOccupied()) {
      update({ reading: { order, inputSignature: store.signature() } });
    }
  }

  /** Results of old versions have no review. They are put into the form at once, if it hasn't changed. */
  function applyOldKind(order: SentOrder): void {
    const { result, originalLyrics } = order;
    if (!isStillHere() || order.status !== "success" || !isRecord(result)) return;
    if (Number(result.textContractVersion) >= 6 || !snapshot().selected || !isOfDraft(order)) return;
    if (originalLyrics !== store.input().lyrics) return;
    try {
      store.studio().onApply?.({ ...result, originalLyrics });
      void noteHandledResult(library.scope, order.orderId);
      update({ draftRun: null, reading: null, notice: "تم التحسين." });
    } catch (error) {
      update({ notice: messageOf(error) });
    }
  }

  /** Adds a paid result to the list, which may fail to load. */
  function keepResult(order: SentOrder): void {
    const others = snapshot().results.filter(({ orderId }) => orderId !== order.orderId);
    update({ results: [order, ...others] });
  }

  /** Stores, lists and reports the order's new status, also if another order is shown. */
  async function recordStatus(order: SentOrder, isShown: boolean): Promise<void> {
    if (isShown) {
      show(order);
      applyOldKind(order);
    }
    // A cached list from before the order ended would hide its result when the studio is opened again.
    invalidateMusicDiscovery(discoveryScope, "assistant-history");
    await storeReference(library, order).catch(() => {
      const notice = "تعذّر حفظ مرجع النتيجة محلياً. تبقى العملية في سجل العمليات.";
      if (isStillHere()) update({ notice });
    });
    if (!isStillHere()) return;
    if (order.status === "success") keepResult(order);
    if (order.status === "refunded") {
      // If a price is shown, the user is already placing the next order.
      if (isShown && !snapshot().quote) update({ selected: null });
      update({ notice: noticeOf(order, store.input().lyrics, musicAssistantRefundNotice(order)) });
    } else if (order.status === "review") {
      update({
        notice: "تعذّر تأكيد نتيجة المساعد. المبلغ محجوز لحين التحقق؛ لن يُعاد إرسال الطلب أو خصمه.",
      });
    } else if (order.status === "success" && !isShown) {
      update({ notice: EARLIER_DONE });
    }
    if (!isAssistantUnresolved(order)) void loadResults();
  }

  /** Also closes an ended order if the user sees its outcome at once. */
  async function recordAndClose(order: SentOrder, isShown: boolean): Promise<void> {
    await recordStatus(order, isShown);
    if (hasAssistantEnded(order) && store.isRead()) await store.closeRead(order);
  }

  /** The list may have the result of an order that is still open on this phone. */
  async function recordListed(): Promise<void> {
    const known = store.recoveryOrder();
    const listed = snapshot().results.find(({ orderId }) => orderId === known?.orderId);
    if (!known || !listed || snapshot().busy) return;
    await recordAndClose(updatedOrder(known, listed), store.shownOrder()?.orderId === listed.orderId);
  }

  /** For the button. Nothing else runs meanwhile. */
  async function check(): Promise<void> {
    await store.runAlone("check", () => ask(() => true));
  }

  /** For automatic checks. Blocks nothing, and its reply is dropped if the user has started something meanwhile. */
  async function checkInBackground(): Promise<void> {
    if (snapshot().busy) return;
    await ask(store.captureQuiet()).catch(() => undefined);
  }

  async function ask(isWanted: () => boolean): Promise<void> {
    const known = store.recoveryOrder();
    if (!known) return;
    const { orderId } = known;
    const isShown = store.shownOrder()?.orderId === orderId;
    invalidateMusicDiscovery(discoveryScope, "assistant-history");
    const reply = await API.checkAiMusicAssistant({ orderId });
    if (!isWanted() || (await dropMissing(store, reply, known))) return;
    await recordAndClose(readOrder(reply, known, "تعذّر فحص الطلب."), isShown);
  }

  return { show, recordStatus, recordListed, check, checkInBackground };
}
