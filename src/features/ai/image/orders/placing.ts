import { payOnce } from "../../../../frame/payOnce";
import { serverTime } from "../../../../lib/dates";
import { rialsText } from "../../../../lib/money";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import type { OpenAttempt } from "../../../../services/paidAttempts";
import {
  isDone,
  isUncertain,
  refusalReason,
  replyText,
  type ReplyEnvelope,
  withRefusal,
} from "../../../../services/replies";
import { stableStringify } from "../../../../services/requests/canonicalJson";
import {
  buildAiImagePayload,
  inputKeyOf,
  inputOfKey,
  validateAiImageInput,
  type AiImageInput,
} from "../request/imageRequest";
import type { createFollowing } from "./following";
import { isImageOrder, newImageOrder, newOrderId, sameOrder, type AiImageOrderRecord } from "./imageRecords";
import { readAiImageQuote, sanitizeProviderText, type AiImageQuote } from "./imageReplies";
import { uploadImages, type UploadedImages } from "./imageUploads";
import { beingSent, type ImageOrdersOwner, type ImageOrdersStore } from "./ordersState";

const LONGEST_TIMER_MS = 2 ** 31 - 1;
export const UNCONFIRMED = "تعذر تأكيد النتيجة. افحص الطلب قبل إعادة التنفيذ.";

/** Asks for a price, and orders once it is confirmed. */
export function createPlacing(
  { snapshot, update, isStillHere, showNotice, runAlone }: ImageOrdersStore,
  { scope, library }: ImageOrdersOwner,
  following: ReturnType<typeof createFollowing>,
) {
  let quoteTimer: ReturnType<typeof setTimeout> | undefined;

  /** One press of the studio's button. */
  async function submit(input: AiImageInput): Promise<void> {
    if (snapshot().busy) return;
    const inputKey = inputKeyOf(input);
    const pending = findPending(library.snapshot().items, inputKey);
    if (pending) return following.checkLastOrder(pending);
    const problem = validateAiImageInput(input);
    if (problem) {
      showNotice(problem);
      return;
    }
    dismissKeyboard();
    const { quote } = snapshot();
    // Judged anew: a timer stands still while the app is out of sight.
    if (quote?.inputKey !== inputKey || quote.expiresAt <= Date.now()) {
      await runAlone("price", () => askPrice(input, inputKey), UNCONFIRMED);
      return;
    }
    await runAlone("order", () => order(input, inputKey, quote), UNCONFIRMED);
  }

  async function askPrice(input: AiImageInput, inputKey: string): Promise<void> {
    const reply = await API.quoteAiImage(buildAiImagePayload(input, newOrderId()));
    if (!isStillHere()) return;
    const quote = readAiImageQuote(reply);
    if (!quote) throw new Error(replyText(reply, "تعذر عرض السعر."));
    // A price that has expired on arrival means that the phone's clock runs ahead: the server judges its age then.
    const expiresAt = quote.expiresAt > Date.now() ? quote.expiresAt : Infinity;
    holdQuote({ ...quote, expiresAt, inputKey });
  }

  function holdQuote(quote: (AiImageQuote & { inputKey: string }) | null): void {
    clearTimeout(quoteTimer);
    update({ quote });
    if (!quote) return;
    quoteTimer = setTimeout(() => holdQuote(null), Math.min(LONGEST_TIMER_MS, quote.expiresAt - Date.now()));
  }

  async function order(input: AiImageInput, inputKey: string, quote: AiImageQuote): Promise<void> {
    const placed = library.snapshot().items.filter(isImageOrder);
    /** A resumed order goes out as it was placed: with another model it would be refused as another one. */
    const keyOf = (orderId: string) =>
      placed.find((order) => order.orderId === orderId)?.inputKey ?? inputKey;
    const recordOf = (orderId: string) => newImageOrder(orderId, keyOf(orderId), input.prompt);
    const payloadOf = (orderId: string) =>
      buildAiImagePayload(inputOfKey(keyOf(orderId), input.images), orderId);
    let uploaded: UploadedImages;
    /** What a resumed order had come to by itself. */
    let earlier: ReplyEnvelope | null = null;
    let sentId = "";

    const likeOrder = sameOrder(inputKey);
    await payOnce({
      scope,
      order: likeOrder,
      knownOpen: openInLibrary(likeOrder),
      price: rialsText(quote.price, 3),
      quote: quote.quoteToken,
      newRequestId: async () => quote.orderId || newOrderId(),
      async prepare({ id, isResumed }) {
        if (isResumed) earlier = await API.checkAiImage({ orderId: id, taskId: "" });
        if (isDone(earlier)) return;
        await library.rememberOrder(recordOf(id));
        sentId = id;
        beingSent.add(id);
        uploaded = await uploadImages(payloadOf(id), input.images);
      },
      undoPrepare: ({ id }) => library.remember({ ...recordOf(id), pending: false, wasNeverPlaced: true }),
      async send({ id, quote: quoteToken }) {
        if (earlier && isDone(earlier)) return earlier;
        const request = { ...payloadOf(id), ...uploaded };
        return API.createAiImage({ ...request, client_trx_id: id, quoteToken });
      },
      tell(reply, attempt) {
        beingSent.delete(sentId);
        return tell(reply, attempt && recordOf(attempt.id));
      },
    });
    beingSent.delete(sentId);
  }

  /** A like one whose result is still to come, however old: its pictures may have been chosen anew. */
  function openInLibrary(likeOrder: unknown): OpenAttempt | null {
    const isLike = ({ inputKey }: AiImageOrderRecord) =>
      inputKey !== undefined && stableStringify(sameOrder(inputKey)) === stableStringify(likeOrder);
    const open = library
      .snapshot()
      .items.filter(isImageOrder)
      .find((order) => order.pending && isLike(order));
    if (!open) return null;
    return { id: open.orderId, at: serverTime(open.createdAt), quote: "", price: open.priceText ?? "" };
  }

  async function tell(reply: ReplyEnvelope, record?: AiImageOrderRecord): Promise<boolean> {
    if (record) {
      // No price pays twice, whatever came of this one.
      holdQuote(null);
      if (isUncertain(reply)) {
        const refusal = sanitizeProviderText(refusalReason(reply), "");
        await library.remember({ ...record, refusal }).catch(() => undefined);
        showNotice(withRefusal(refusal, UNCONFIRMED));
        return isStillHere();
      }
      if (isDone(reply)) {
        const isKept = await following.commit(reply, record).then(
          () => true,
          () => false,
        );
        if (isKept) following.showLibrary();
        // Where the phone has no room for it, a check brings it.
        else showNotice(UNCONFIRMED);
        return isKept && isStillHere();
      }
      const refused = { ...record, isRefused: true };
      await library.remember(refused).catch(() => undefined);
      if (isDone(await following.ask(refused))) following.showLibrary();
    }
    showNotice(replyText(reply, "تعذر تنفيذ الطلب."));
    return isStillHere();
  }

  return { submit };
}

/** The order for this very input whose result is still to come. */
export const findPending = (
  items: ReturnType<ImageOrdersOwner["library"]["snapshot"]>["items"],
  inputKey: string,
) => items.filter(isImageOrder).find((order) => order.pending && order.inputKey === inputKey);
