import { findOpenOrders } from "../../../../frame/askWhichOrder";
import { payOnce, type Payment } from "../../../../frame/payOnce";
import { serverTime } from "../../../../lib/dates";
import { rialsText } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { API } from "../../../../services/api";
import type { OpenOrder } from "../../../../services/openOrders";
import type { ReplyEnvelope } from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import { orderName } from "../../shared/orderName";
import { newestReply } from "../../shared/orderReplies";
import { isOrderedHere, isVideoOpen, withReply, type AiVideoOrderRecord } from "./videoRecords";

/** What is sent to the server, and the order's first entry in the library. */
export interface AiVideoOrder {
  body: object;
  record: AiVideoOrderRecord;
}

export interface VideoPaymentOptions {
  scope: AccountScope;
  /** The account that began is still signed in. */
  isCurrent: () => boolean;
  show: Payment<AiVideoOrder>["show"];
}

const SERVICE = "video";

/** What the agent reads about an order. */
export const summaryOf = ({ title, price }: Pick<AiVideoOrderRecord, "title" | "price">) => ({
  what: orderName("فيديو", text(title)),
  price: rialsText(price, 3),
});

/** The part that new and resumed orders have in common. */
export const videoPayment = ({ scope, isCurrent, show }: VideoPaymentOptions) => ({
  scope,
  service: SERVICE,
  isWanted: isCurrent,
  isFollowed: true,
  async send({ id, request }: OpenOrder<AiVideoOrder>, isResumed: boolean): Promise<ReplyEnvelope> {
    const reply = await API.createAiVideo({ ...request.body, client_trx_id: id });
    if (!isResumed) return reply;
    const { orderId, taskId, checkPayload } = withReply(request.record, reply);
    return newestReply(reply, () => API.checkAiVideo({ orderId, taskId, checkPayload }));
  },
  show,
});

/** Sends an order again whose reply was lost. It is carried out at most once. */
export async function resumeVideo(
  order: OpenOrder<AiVideoOrder>,
  options: VideoPaymentOptions,
): Promise<void> {
  const { request, summary } = order;
  await payOnce<AiVideoOrder>({ ...videoPayment(options), request, summary, resume: order });
}

/** The open orders that the agent may mean. Of the videos that are still being made, only those with the same title. */
export function findOpenVideos(
  scope: AccountScope,
  entered: Parameters<typeof summaryOf>[0],
  library: readonly AiVideoOrderRecord[],
): Promise<OpenOrder<AiVideoOrder>[]> {
  const beingMade = library.filter((order) => isOrderedHere(order) && isVideoOpen(order) && order.checkedAt);
  const knownOpen = beingMade.map((record) => ({
    id: text(record.idempotencyKey),
    service: SERVICE,
    subject: "",
    // The server has accepted it, so it isn't sent again.
    request: { record, body: {} },
    summary: summaryOf(record),
    quote: record.id,
    sentAt: serverTime(record.createdAt),
    isPending: true,
  }));
  return findOpenOrders({ scope, service: SERVICE, subject: "", summary: summaryOf(entered), knownOpen });
}
