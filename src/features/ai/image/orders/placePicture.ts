import { ordersUnderWay } from "../../../../frame/ordersUnderWay";
import { type Outcome, payOnce } from "../../../../frame/payOnce";
import { hasSameFiles, isSameWork } from "../../../../frame/sameOrder";
import { rialsText } from "../../../../lib/money";
import { waitAtMost } from "../../../../lib/waitAtMost";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { refusalReason, replyText, withRefusal } from "../../../../services/replies";
import { serverNow } from "../../../../services/serverClock";
import { isPlaced } from "../../shared/library/placement";
import { REFUSAL_CHECK_MS } from "../../shared/orderReplies";
import { quoteEnd } from "../../shared/quoteEnd";
import {
  buildAiImagePayload,
  inputKeyOf,
  inputOfKey,
  validateAiImageInput,
  type AiImageInput,
} from "../request/imageRequest";
import type { createPictureFollowing } from "./followPictures";
import { imageDescription, imageSummary } from "./imageDescription";
import {
  IMAGE_SERVICE,
  isImageOrder,
  newImageOrder,
  newOrderId,
  type AiImageOrder,
  type AiImageOrderRecord,
} from "./imageRecords";
import {
  describesImageOrder,
  readAiImageQuote,
  sanitizeProviderText,
  type AiImageQuote,
} from "./imageReplies";
import { uploadImages } from "./imageUploads";
import type { ImageOrdersOwner, ImageOrdersStore } from "./ordersState";

const MAX_TIMER_MS = 2 ** 31 - 1;
export const UNCONFIRMED = "تعذر تأكيد النتيجة. افحص الطلب قبل إعادة التنفيذ.";

/** Asks for a price, and orders once it is confirmed. */
export function createPicturePlacing(
  { snapshot, update, isStillHere, showNotice, runAlone, wait }: ImageOrdersStore,
  { scope, library }: ImageOrdersOwner,
  following: ReturnType<typeof createPictureFollowing>,
) {
  let quoteTimer: ReturnType<typeof setTimeout> | undefined;

  /** One press of the studio's button. */
  async function submit(input: AiImageInput): Promise<void> {
    if (snapshot().busy) return;
    const inputKey = inputKeyOf(input);
    const pending = findPending(library.snapshot().items, inputKey, ordersUnderWay(scope, IMAGE_SERVICE));
    if (pending) return following.checkLastOrder(pending);
    const problem = validateAiImageInput(input);
    if (problem) {
      showNotice(problem);
      return;
    }
    dismissKeyboard();
    const { quote } = snapshot();
    // The timer may be late, as it stops while the app is in the background.
    if (quote?.inputKey !== inputKey || quote.expiresAt <= serverNow()) {
      await runAlone("price", () => askPrice(input, inputKey), UNCONFIRMED);
      return;
    }
    await runAlone("order", () => order(input, inputKey, quote), UNCONFIRMED);
  }

  async function askPrice(input: AiImageInput, inputKey: string): Promise<void> {
    const reply = await wait.until(API.quoteAiImage(buildAiImagePayload(input, newOrderId())));
    if (!reply || !isStillHere()) return;
    const quote = readAiImageQuote(reply);
    if (!quote) throw new Error(replyText(reply, "تعذر عرض السعر."));
    setQuote({ ...quote, expiresAt: quoteEnd(quote.expiresAt), inputKey });
  }

  function setQuote(quote: (AiImageQuote & { inputKey: string }) | null): void {
    clearTimeout(quoteTimer);
    update({ quote });
    if (!quote) return;
    quoteTimer = setTimeout(() => setQuote(null), Math.min(MAX_TIMER_MS, quote.expiresAt - serverNow()));
  }

  async function order(input: AiImageInput, inputKey: string, quote: AiImageQuote): Promise<void> {
    const { price, quoteToken } = quote;
    const orderId = quote.orderId || newOrderId();
    const payload = buildAiImagePayload(input, orderId);
    await payOnce<AiImageOrder>({
      scope,
      service: IMAGE_SERVICE,
      summary: imageSummary(input, rialsText(price, 3)),
      request: { inputKey, body: { ...payload, quoteToken, prepareId: null, uploads: [] } },
      quote: quoteToken,
      newRequestId: async () => orderId,
      async prepare(order) {
        await library.rememberOrder(newImageOrder(order));
        const { body } = order.request;
        return { inputKey, body: { ...body, ...(await uploadImages(payload, input.images)) } };
      },
      undoPrepare: (order) =>
        library.remember({ ...newImageOrder(order), pending: false, wasNeverPlaced: true }),
      async send(order, isResumed) {
        if (isResumed) await following.reopen(newImageOrder(order));
        return API.createAiImage({ ...order.request.body, client_trx_id: order.id });
      },
      async check({ id }) {
        const reply = await API.checkAiImage({ orderId: id, taskId: "" });
        return describesImageOrder(reply) ? reply : null;
      },
      show,
    });
  }

  async function show(outcome: Outcome<AiImageOrder>): Promise<boolean> {
    if (outcome.kind === "unsent") {
      showNotice(outcome.reason);
      return isStillHere();
    }
    // A price pays once, whatever the outcome.
    setQuote(null);
    const { kind, reply, order } = outcome;
    const record = newImageOrder(order);
    switch (kind) {
      case "done":
      case "pending": {
        const isStored = await following.store(reply, record).then(
          () => true,
          () => false,
        );
        if (isStored) following.showLibrary();
        // The phone has no room for the result. A check gets it again.
        else showNotice(UNCONFIRMED, undefined, order);
        return isStored && isStillHere();
      }
      case "open": {
        const refusal = sanitizeProviderText(refusalReason(reply), "");
        await library.remember({ ...record, refusal }).catch(() => undefined);
        showNotice(withRefusal(refusal, UNCONFIRMED), undefined, order);
        return isStillHere();
      }
      case "refused": {
        const refused = { ...record, isRefused: true };
        await library.remember(refused).catch(() => undefined);
        const checked = await waitAtMost(REFUSAL_CHECK_MS, following.check(refused));
        // The refused request can be a copy of one that was carried out. Then its reason isn't shown, as the agent
        // would pay again.
        if (checked && describesImageOrder(checked.reply)) following.showLibrary();
        else showNotice(replyText(reply, "تعذر تنفيذ الطلب."), undefined, order);
        return isStillHere();
      }
    }
  }

  return { submit };
}

/**
 * The order for this input whose result is still to come. The app doesn't ask whether another one is meant, so both must be
 * the same in everything that the agent sees. Before the server has accepted an order, every letter counts: if another one is
 * ordered then, the app does ask. But it can't ask about an order whose photos are still being uploaded, so meanwhile nothing
 * else can be ordered with them.
 */
export function findPending(
  items: ReturnType<ImageOrdersOwner["library"]["snapshot"]>["items"],
  inputKey: string,
  sentIds: readonly string[],
): AiImageOrderRecord | undefined {
  const entered = imageDescription(inputOfKey(inputKey));
  const isThis = (order: AiImageOrderRecord) => {
    if (!order.pending || !order.inputKey) return false;
    if (order.inputKey === inputKey) return true;
    const ordered = imageDescription(inputOfKey(order.inputKey));
    // In any order, as the gallery may return the same photos in another one.
    if (!hasSameFiles(ordered, entered)) return false;
    if (isPlaced(order)) return isSameWork({ ...ordered, files: entered.files }, entered);
    return sentIds.includes(order.orderId) && entered.files.length > 0;
  };
  return items.filter(isImageOrder).find(isThis);
}
