import { mayPay } from "../../../../frame/mayPay";
import { API } from "../../../../services/api";
import { openPaidAttempt, paidAttempt } from "../../../../services/paidAttempts";
import { type ReplyEnvelope, replyText } from "../../../../services/replies";
import { isPersistentAccountScope } from "../../../../services/session/accountScope";
import { beginWork } from "../../../../services/workUnderWay";
import { invalidateMusicDiscovery } from "../../../ai/shared/discovery/musicDiscovery";
import { isAssistantUnresolved } from "../../engine";
import { type AssistantQuote, orderIdOf } from "../request/assistantQuote";
import { type AssistantStore, messageOf } from "./assistantStore";
import type { createFollowing } from "./following";
import { sameOrder, type SentOrder, storeReference } from "./orderReference";

/** The server says that it has reserved no money for the order, so that there is none. */
const wasRefused = ({ reservationCreated, code }: ReplyEnvelope) =>
  reservationCreated === false || code === "BODY_TOO_LARGE";

/** The phone's own refusal, which is the only reply to a paid order that leaves this out. */
const wasNotSent = ({ outcomeUnknown }: ReplyEnvelope) => outcomeUnknown === undefined;

/** Places the order for a price that the person has confirmed. */
export function createPlacing(store: AssistantStore, following: ReturnType<typeof createFollowing>) {
  const { snapshot, update, isStillHere, library } = store;
  const { scope } = library;

  async function run(quote: AssistantQuote): Promise<void> {
    const { busy, selected, quote: offered } = snapshot();
    if (busy || !selected || !store.isOffered() || offered !== quote) return;
    if (quote.inputSignature !== store.signature()) return;
    if (!isPersistentAccountScope(scope)) {
      update({ notice: "تعذّر تحديد هوية الحساب للحفظ الآمن. حدّث بيانات الحساب ثم أعد المحاولة." });
      return;
    }
    const endWork = beginWork();
    await store.runAlone("create", () => place(quote)).finally(endWork);
  }

  async function place(quote: AssistantQuote): Promise<void> {
    const { lyrics } = store.input();
    const likeOrder = sameOrder(lyrics);
    const isStillMeant = () => isStillHere() && store.signature() === quote.inputSignature;
    if (!(await mayPay(scope, likeOrder)) || !isStillMeant()) return;

    // One whose outcome is open is the same order still, under its own id.
    const open = await openPaidAttempt(scope, likeOrder).catch(() => null);
    const order: SentOrder = {
      orderId: open?.id ?? orderIdOf(quote),
      status: "processing",
      createdAt: new Date().toISOString(),
      authorizationExpiresAt: quote.expiresAt,
      originalLyrics: lyrics,
    };
    const before = snapshot().order;
    try {
      if (before && isAssistantUnresolved(before)) await storeReference(library, before);
      await storeReference(library, order);
    } catch (error) {
      giveUp(messageOf(error));
      return;
    }
    if (!isStillMeant()) return;
    update({
      quote: null,
      reading: null,
      draftRun: { orderId: order.orderId, inputSignature: quote.inputSignature },
    });
    following.show(order);
    await pay(order, quote, before);
  }

  async function pay(order: SentOrder, quote: AssistantQuote, before: SentOrder | null): Promise<void> {
    invalidateMusicDiscovery(store.studio().discoveryScope, "assistant-history");
    const { reply } = await paidAttempt(
      scope,
      sameOrder(order.originalLyrics),
      (client_trx_id, confirmed) => {
        const [quoteId, quoteToken] = confirmed.split(" ");
        return API.createAiMusicAssistant({ client_trx_id, quoteId, quoteToken });
      },
      {
        newRequestId: async () => order.orderId,
        quote: `${quote.quoteId} ${quote.quoteToken}`,
        isAboutOrder: wasRefused,
      },
    );
    if (wasNotSent(reply) || wasRefused(reply)) {
      await storeReference(library, { ...order, status: "not_created" }).catch(() => undefined);
      if (isStillHere()) update({ order: before });
      giveUp(replyText(reply, "تعذّر بدء المساعد."));
      return;
    }
    let placed: SentOrder;
    try {
      placed = following.readOrder(reply, order, "تعذّر بدء المساعد.");
    } catch {
      store.tellWallet();
      const notice = "تعذّر تأكيد النتيجة. افحص حالة الطلب قبل إنشاء طلب آخر.";
      if (isStillHere()) update({ notice });
      return;
    }
    await following.take(placed, true);
  }

  /** Nothing was paid. */
  function giveUp(notice: string): void {
    if (isStillHere()) update({ selected: null, quote: null, notice });
  }

  return { run };
}
