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
import { dropMissing } from "./missingOrders";
import { type SentOrder, storeReference } from "./orderReference";
import { readOrder, updatedOrder } from "./replies";
import { fitsLyrics, isArchived, noticeOf } from "./results";

const SETTINGS_CHANGED = "تغيّرت إعدادات الأغنية. النتيجة محفوظة في سجل عمليات المساعد.";
const EARLIER_DONE = "اكتمل الطلب السابق؛ نتيجته محفوظة في سجل عمليات المساعد.";

/** Takes in what the server says of an order. */
export function createFollowing(store: AssistantStore, loadResults: () => Promise<void>) {
  const { snapshot, update, isStillHere, library } = store;
  const { discoveryScope } = store.studio();

  const isOfDraft = ({ orderId }: SentOrder) => {
    const { draftRun } = snapshot();
    return draftRun?.orderId === orderId && draftRun.inputSignature === store.signature();
  };

  /** The person reads a result or has a price to confirm: that stays where it is. */
  const isOccupied = () => {
    const { reading, quote } = snapshot();
    return [reading, quote].some((shown) => shown?.inputSignature === store.signature());
  };

  /** Puts the order on show; a result for what stands in the form opens at once. */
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

  /** Results from before there was a review go into the form at once, if it is as it was. */
  function applyOldKind(order: SentOrder): void {
    const { result, originalLyrics } = order;
    if (!isStillHere() || order.status !== "success" || !isRecord(result)) return;
    if (Number(result.textContractVersion) >= 6 || !snapshot().selected || !isOfDraft(order)) return;
    if (originalLyrics !== store.input().lyrics) return;
    try {
      store.studio().onApply?.({ ...result, originalLyrics });
      update({ draftRun: null, reading: null, notice: "تم التحسين." });
    } catch (error) {
      update({ notice: messageOf(error) });
    }
  }

  /** It was paid for, and the list may not come. */
  function keepResult(order: SentOrder): void {
    const others = snapshot().results.filter(({ orderId }) => orderId !== order.orderId);
    update({ results: [order, ...others] });
  }

  /** Everything that follows from how an order stands now, whoever is looking. */
  async function take(order: SentOrder, isShown: boolean): Promise<void> {
    if (isShown) {
      show(order);
      applyOldKind(order);
    }
    // A list from before it ended must not hide the result from whoever comes back to the studio.
    invalidateMusicDiscovery(discoveryScope, "assistant-history");
    await storeReference(library, order).catch(() => {
      const notice = "تعذّر حفظ مرجع النتيجة محلياً. تبقى العملية في سجل العمليات.";
      if (isStillHere()) update({ notice });
    });
    if (!isStillHere()) return;
    if (order.status === "success") keepResult(order);
    if (order.status === "refunded") {
      // With a price on offer the person is at the next order already.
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

  /** The person may see it at once. */
  async function takeTold(order: SentOrder, isShown: boolean): Promise<void> {
    await take(order, isShown);
    if (hasAssistantEnded(order) && store.isRead()) await store.closeRead(order);
  }

  /** The list may have the result of an order that the phone still takes for open. */
  async function takeListed(): Promise<void> {
    const known = store.recoveryOrder();
    const listed = snapshot().results.find(({ orderId }) => orderId === known?.orderId);
    if (!known || !listed || snapshot().busy) return;
    await takeTold(updatedOrder(known, listed), store.shownOrder()?.orderId === listed.orderId);
  }

  /** On a press: nothing else runs meanwhile. */
  async function check(): Promise<void> {
    await store.runAlone("check", () => ask(() => true));
  }

  /** By the app itself: it blocks nothing, and its reply is dropped if the user has started something meanwhile. */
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
    await takeTold(readOrder(reply, known, "تعذّر فحص الطلب."), isShown);
  }

  return { show, take, takeListed, check, checkInBackground };
}
