import { asList, isRecord } from "../../../../lib/values";
import { orderState, type OrderState } from "../../../../services/orderState";
import { isDone, replyData, type ReplyEnvelope, replyText } from "../../../../services/replies";
import {
  type AssistantOrder,
  hasAssistantEnded,
  isSameLyrics,
  matchingAssistantOrder,
  withStatusWord,
} from "../../engine";
import type { SentOrder } from "./orderReference";

/** The payload of an accepted reply. Otherwise throws the server's text. */
export function acceptReply(reply: ReplyEnvelope, fallback: string) {
  if (!isDone(reply)) throw new Error(replyText(reply, fallback));
  return replyData(reply, ["data"]);
}

const isSentOrder = (entry: unknown): entry is SentOrder =>
  isRecord(entry) && typeof entry.orderId === "string" && entry.orderId !== "";

export const ordersIn = (reply: ReplyEnvelope | null): SentOrder[] =>
  asList(replyData(reply, ["data"]).orders)
    .filter(isSentOrder)
    .map(withStatusWord);

export const resultsIn = (orders: readonly SentOrder[]): SentOrder[] =>
  orders.filter(({ status, result }) => status === "success" && isRecord(result));

/** Reads the reply to an order or to its status check. Throws if it says nothing about that order. */
export function readOrder(reply: ReplyEnvelope, known: SentOrder, fallback: string): SentOrder {
  const { orderId } = known;
  return updatedOrder(known, withStatusWord(matchingAssistantOrder(acceptReply(reply, fallback), orderId)));
}

/** The known order as the server describes it now. */
export function updatedOrder(known: SentOrder, latest: Partial<AssistantOrder>): SentOrder {
  // The lyrics identify the song, so the server's copy is only taken if nothing but its spacing differs.
  const lyrics = isSameLyrics(latest.originalLyrics, known.originalLyrics) ? latest : known;
  const originalLyrics = lyrics.originalLyrics ?? latest.originalLyrics;
  const { orderId } = known;
  const order: SentOrder = { ...known, ...latest, originalLyrics, orderId, isUnconfirmed: false };
  return hasAssistantEnded(order) || order.status === "review" ? order : { ...order, status: "processing" };
}

/** If the reply names another order, it counts as lost: it says nothing about this one. */
export function replyAbout(orderId: string, reply: ReplyEnvelope): ReplyEnvelope {
  const named = replyData(reply, ["data"]).orderId;
  return isDone(reply) && named && named !== orderId ? { success: false, network_error: true } : reply;
}

/** The server has reserved no money for the order, so it hasn't created the order. */
const hasNoReservation = ({ reservationCreated, code }: ReplyEnvelope) =>
  reservationCreated === false || code === "BODY_TOO_LARGE";

export function lyricsOrderState(reply: ReplyEnvelope): OrderState {
  const order = withStatusWord(replyData(reply, ["data"]));
  if (isDone(reply)) return hasAssistantEnded(order) ? "done" : "pending";
  return hasNoReservation(reply) ? "refused" : orderState(reply);
}
