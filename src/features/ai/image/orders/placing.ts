import { mayPay } from "../../../../frame/mayPay";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { openPaidAttempt, paidAttempt } from "../../../../services/paidAttempts";
import { isDone, isUncertain, replyText } from "../../../../services/replies";
import { beginWork } from "../../../../services/workUnderWay";
import {
  buildAiImagePayload,
  inputKeyOf,
  validateAiImageInput,
  type AiImageInput,
} from "../request/imageRequest";
import type { createFollowing } from "./following";
import { readAiImageQuote, type AiImageQuote } from "./imageReplies";
import {
  isImageOrder,
  newOrderId,
  orderKey,
  sameOrder,
  titleOf,
  type AiImageOrderRecord,
} from "./imageRecords";
import { uploadImages, type UploadedImages } from "./imageUploads";
import { beingSent, type ImageOrdersOwner, type ImageOrdersStore } from "./ordersState";

const LONGEST_TIMER_MS = 2 ** 31 - 1;
const UNCONFIRMED = "تعذر تأكيد النتيجة. افحص الطلب قبل إعادة التنفيذ.";

/** Asks for a price, and orders once it is confirmed. */
export function createPlacing(
  { snapshot, update, isStillHere, showNotice, runAlone }: ImageOrdersStore,
  { scope, library, syncUserInfo }: ImageOrdersOwner,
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
    const endWork = beginWork();
    await runAlone("order", () => order(input, inputKey, quote), UNCONFIRMED).finally(endWork);
  }

  async function askPrice(input: AiImageInput, inputKey: string): Promise<void> {
    const reply = await API.quoteAiImage(buildAiImagePayload(input, newOrderId()));
    if (!isStillHere()) return;
    const quote = readAiImageQuote(reply);
    if (!quote) throw new Error(replyText(reply, "تعذر عرض السعر."));
    // A new price that is old already tells that the phone's clock runs ahead: the server judges it then.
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
    const likeOrder = sameOrder(inputKey);
    if (!(await mayPay(scope, likeOrder)) || !isStillHere()) return;
    // One whose outcome is open is the same order still, under its own id.
    const open = await openPaidAttempt(scope, likeOrder).catch(() => null);
    const orderId = open?.id ?? (quote.orderId || newOrderId());
    const record: AiImageOrderRecord = {
      id: orderKey(orderId),
      kind: "order",
      orderId,
      taskId: "",
      inputKey,
      pending: true,
      status: "",
      title: titleOf(input.prompt),
    };
    if (open && isDone(await following.ask(record))) {
      holdQuote(null);
      following.showLibrary();
      return;
    }
    await library.rememberOrder(record);
    beingSent.add(orderId);
    await send(input, record, quote, open !== null).finally(() => beingSent.delete(orderId));
  }

  async function send(
    input: AiImageInput,
    record: AiImageOrderRecord,
    quote: AiImageQuote,
    isOpen: boolean,
  ): Promise<void> {
    const request = buildAiImagePayload(input, record.orderId);
    const uploaded = await uploadImages(request, input.images).catch(async (error) => {
      if (!isOpen) await shelve(record);
      throw error;
    });
    if (!library.isCurrent()) {
      if (!isOpen) await shelve(record);
      return;
    }
    await pay(record, { ...request, ...uploaded }, quote);
  }

  /** Nothing was paid for it, and nothing will be. */
  async function shelve(record: AiImageOrderRecord): Promise<void> {
    await library.remember({ ...record, pending: false }).catch(() => undefined);
  }

  async function pay(
    record: AiImageOrderRecord,
    body: ReturnType<typeof buildAiImagePayload> & UploadedImages,
    { quoteToken }: AiImageQuote,
  ): Promise<void> {
    const { reply, markSeen } = await paidAttempt(
      scope,
      sameOrder(record.inputKey ?? ""),
      (orderId, confirmedQuote) =>
        API.createAiImage({ ...body, client_trx_id: orderId, orderId, quoteToken: confirmedQuote }),
      { newRequestId: async () => record.orderId, quote: quoteToken },
    );
    beingSent.delete(record.orderId);
    // No price pays twice, whatever came of this one.
    holdQuote(null);
    void syncUserInfo(true);
    if (isUncertain(reply)) {
      showNotice(UNCONFIRMED);
    } else if (isDone(reply)) {
      await following.commit(reply, record);
      following.showLibrary();
    } else {
      const refused = { ...record, isRefused: true };
      await library.remember(refused).catch(() => undefined);
      await markSeen();
      if (isDone(await following.ask(refused))) following.showLibrary();
      showNotice(replyText(reply, "تعذر تنفيذ الطلب."));
    }
  }

  return { submit };
}

/** The order for this very input whose result is still to come. */
export const findPending = (
  items: ReturnType<ImageOrdersOwner["library"]["snapshot"]>["items"],
  inputKey: string,
) => items.filter(isImageOrder).find((order) => order.pending && order.inputKey === inputKey);
