import { chooseOrder, type OrderChoice } from "../../../../frame/askWhichOrder";
import { payOnce, type Payment } from "../../../../frame/payOnce";
import { serverTime } from "../../../../lib/dates";
import { rialsText } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { isRecord } from "../../../../lib/values";
import { API } from "../../../../services/api";
import type { OpenOrder, OrderSummary } from "../../../../services/openOrders";
import { readDescription } from "../../../../services/orderDescription";
import type { ReplyEnvelope } from "../../../../services/replies";
import type { AccountScope } from "../../../../services/session/accountScope";
import { orderName } from "../../shared/orderName";
import { isPlaced } from "../../shared/library/placement";
import { VIDEO_SERVICE } from "./ordersState";
import {
  describesVideoOrder,
  isOrderedHere,
  isVideoOpen,
  withReply,
  type AiVideoOrderRecord,
} from "./videoRecords";

/** What is sent to the server, and the order's first entry in the library. */
export interface AiVideoOrder {
  body: object;
  record: AiVideoOrderRecord;
}

export interface VideoPaymentOptions {
  scope: AccountScope;
  /** The account that began is still signed in. */
  isCurrent: () => boolean;
  /** Called before an order is sent again. */
  reopen: (record: AiVideoOrderRecord) => Promise<void>;
  show: Payment<AiVideoOrder>["show"];
}

/** What the agent reads about an order. */
export const summaryOf = ({
  title,
  price,
  ordered,
}: Pick<AiVideoOrderRecord, "title" | "price" | "ordered">): OrderSummary => ({
  what: orderName("فيديو", text(title)),
  price: rialsText(price, 3),
  ...(isRecord(ordered) && { description: readDescription(ordered) }),
});

/** The part that new and resumed orders have in common. */
export const videoPayment = ({ scope, isCurrent, reopen, show }: VideoPaymentOptions) => ({
  scope,
  service: VIDEO_SERVICE,
  isWanted: isCurrent,
  async send({ id, request }: OpenOrder<AiVideoOrder>, isResumed: boolean): Promise<ReplyEnvelope> {
    if (isResumed) await reopen(request.record);
    return API.createAiVideo({ ...request.body, client_trx_id: id });
  },
  async check({ request }: OpenOrder<AiVideoOrder>, first: ReplyEnvelope): Promise<ReplyEnvelope | null> {
    const { orderId, taskId, checkPayload } = withReply(request.record, first);
    const reply = await API.checkAiVideo({ orderId, taskId, checkPayload });
    return describesVideoOrder(reply) ? reply : null;
  },
  show,
});

/** Sends an order again whose reply was lost. It is carried out at most once. */
export async function resumeVideo(
  order: OpenOrder<AiVideoOrder>,
  options: VideoPaymentOptions,
): Promise<void> {
  const { request, summary } = order;
  await payOnce<AiVideoOrder>({ ...videoPayment(options), request, summary, choice: order });
}

/** Asks if the agent may mean an open order. Of the videos that are still being made, only those that look the same. */
export function chooseVideo(
  scope: AccountScope,
  summary: OrderSummary,
  library: readonly AiVideoOrderRecord[],
): Promise<OrderChoice<AiVideoOrder>> {
  const beingMade = library.filter((order) => isOrderedHere(order) && isVideoOpen(order) && isPlaced(order));
  const listed = beingMade.map((record) => ({
    id: text(record.idempotencyKey),
    service: VIDEO_SERVICE,
    subject: "",
    // The server has accepted it, so it isn't sent again.
    request: { record, body: {} },
    summary: summaryOf(record),
    quote: record.id,
    sentAt: serverTime(record.createdAt),
    isPending: true,
  }));
  return chooseOrder({ scope, service: VIDEO_SERVICE, subject: "", summary }, listed);
}
