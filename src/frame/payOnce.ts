import { errorText } from "../lib/errors";
import { waitAtMost } from "../lib/waitAtMost";
import { untilForeground } from "../platform/appState";
import {
  closeOpenOrder,
  closeShownOrder,
  keepOpenOrder,
  markOrderPending,
  markRefused,
  markRepeatRefused,
  type OpenOrder,
} from "../services/openOrders";
import { notifyRefusedOrder } from "../services/operations/mutations";
import { pickOperationReference } from "../services/operations/references";
import { orderState, type OrderState, saysUndone } from "../services/orderState";
import { paidService } from "../services/paidServices";
import { isConflict, replyText, type ReplyEnvelope } from "../services/replies";
import { generateRequestId } from "../services/requests/requestId";
import { correctedNow } from "../services/serverClock";
import type { AccountScope } from "../services/session/accountScope";
import { captureOwner } from "../services/session/owner";
import { beginWork } from "../services/workUnderWay";
import { noteNewOutcome } from "../ui/justShown";
import { chooseOrder, closeReplacedOrders, type EnteredOrder } from "./askWhichOrder";
import { replyFromLog } from "./operationResult";
import { noteOrderUnderWay } from "./ordersUnderWay";

/*
 * Everything that costs money goes through payOnce, from the press until the agent has seen the outcome. Nothing is paid
 * twice because a reply was lost, and no sale is shown that did not take place.
 *
 *   await payOnce({
 *     scope,
 *     service: "telecom",
 *     subject: phone,
 *     summary: { what: "شحن رصيد", forWhom: phone, price: rialsText(price, 2) },
 *     request: { phone, amount },
 *     isWanted: isStillHere,
 *     send: ({ id, request }) => API.telecomRecharge({ ...request, client_trx_id: id }),
 *     show(outcome) {
 *       if (!isStillHere()) return false;
 *       showOutcome(outcome);
 *       // If the agent meant to buy the same twice, only the earlier order was carried out.
 *       if (outcome.kind === "done" && outcome.isResumed) showResumedOrder();
 *       return true;
 *     },
 *   });
 *
 * The request is stored with its key before it is sent. While its outcome is open, the next order of the same service and
 * subject asks which one is meant. A resumed order is sent again unchanged, so `send` and `show` must read everything from
 * the order they get, never from the form. If the server refuses that repeated request, the order stays open, as the first
 * request may have been carried out, unless that was refused, too. Until the outcome was seen, nobody is signed out and no
 * update restarts the app.
 *
 * After a lost reply, `orderState` returns "open", and the order stays stored. `askWhichOrder.ts` then asks the question, and
 * `latestOf` decides what the reply to a repeated request says about the order.
 *
 * Each call is an order of its own, so the caller must ignore presses while its payment runs.
 */

export type Outcome<Request extends object = object> =
  | { kind: "unsent"; reason: string }
  | { kind: OrderState; reply: ReplyEnvelope; order: OpenOrder<Request>; isResumed: boolean };

export type SentOutcome<Request extends object = object> = Exclude<Outcome<Request>, { kind: "unsent" }>;

export interface Payment<Request extends object> extends Omit<EnteredOrder, "subject"> {
  /**
   * What the order is for, if that can only be written in one way, such as a line's number. Without it, any open order of
   * the service may be meant.
   */
  subject?: string;
  /** What is sent, and what must be known about the order afterwards. */
  request: Request;
  /** The agent's choice if it is known already, for example after a press on an outcome. Then no question is asked. */
  choice?: OpenOrder<Request> | "new";
  newRequestId?: () => Promise<string>;
  /** Whether the agent is still on the screen and wants the order. Called before each step until the order is sent. */
  isWanted?: () => boolean;
  /**
   * What a new order needs before it is stored and sent, such as an upload. Returns the request if that has changed it. If
   * it fails, nothing is sent.
   */
  prepare?: (order: OpenOrder<Request>) => Promise<Request | void>;
  /** Undoes `prepare` for an order that isn't sent after all. */
  undoPrepare?: (order: OpenOrder<Request>) => Promise<unknown>;
  send: (order: OpenOrder<Request>, isResumed: boolean) => Promise<ReplyEnvelope>;
  /**
   * Asks for the present state of a resumed order. The server answers it with its first reply, or refuses it as a copy.
   * Resolves to null unless the server describes this order. By default, the operations log is asked about an order that
   * was pending.
   */
  check?: (order: OpenOrder<Request>, reply: ReplyEnvelope) => Promise<ReplyEnvelope | null>;
  /** Replaces `orderState` for services whose replies say more. It should use `orderState` for everything else. */
  stateOf?: (reply: ReplyEnvelope, order: OpenOrder<Request>) => OrderState;
  /**
   * Shows the outcome. Resolves once it is on the screen or its alert was answered. Resolves to false if the agent
   * couldn't see it.
   */
  show: (outcome: Outcome<Request>) => boolean | Promise<boolean>;
}

const NOT_PREPARED = "تعذر تجهيز الطلب، فلم يُرسل ولم يُخصم شيء.";
const NOT_STORED =
  "تعذر حفظ الطلب على الهاتف، فلم يُرسل ولم يُخصم شيء. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها ثم أعد المحاولة.";
const NOT_SENT = "لم يُرسل الطلب ولم يُخصم شيء.";
const NOT_CARRIED_OUT = "لم يُنفَّذ الطلب ولم يُخصم شيء.";

/** The maximum wait of a resumed order for the reply to its earlier request, and then for its present state. */
const PATIENCE_MS = 8000;

/** By account and order: the newest request, while it runs. */
const requests = new Map<string, Promise<SentOutcome | null>>();

const requestKey = (scope: AccountScope, { id }: OpenOrder) => `${scope} ${id}`;

/** Replaces the reply to a call that failed halfway, maybe after the order was sent. */
const BROKEN_OFF: ReplyEnvelope = { success: false, network_error: true };

/**
 * Never rejects. Resolves once the outcome was shown, or to null if the agent cancelled or left before the order was
 * sent.
 */
export async function payOnce<Request extends object>(
  payment: Payment<Request>,
): Promise<Outcome<Request> | null> {
  const endWork = beginWork();
  try {
    const outcome = await placeOrder(payment).catch((error: unknown): Outcome<Request> => {
      return { kind: "unsent", reason: errorText(error, NOT_PREPARED) };
    });
    const isSeen = outcome !== null && (await showSafely(payment, outcome));
    if (isSeen && outcome.kind !== "unsent") await closeSeen(payment, outcome);
    return outcome;
  } finally {
    endWork();
  }
}

/** An outcome whose display failed may not have been seen. */
async function showSafely<Request extends object>(
  { show }: Payment<Request>,
  outcome: Outcome<Request>,
): Promise<boolean> {
  try {
    return await show(outcome);
  } catch (error) {
    console.warn("The outcome of an order could not be shown:", error);
    return false;
  }
}

async function closeSeen<Request extends object>(
  { scope, service }: Payment<Request>,
  { kind, order }: SentOutcome<Request>,
): Promise<void> {
  noteNewOutcome();
  // The agent has resumed the order, and that request is still running. Its outcome follows.
  if (requests.has(requestKey(scope, order))) return;
  const mayClose =
    kind === "done" || kind === "refused" || (kind === "pending" && paidService(service).isFollowed);
  // The agent only sees the outcome in the foreground. If Android ends the app before, the order stays open.
  await (mayClose ? closeShownOrder(scope, order.id) : untilForeground());
}

/** Rejects with a text for the agent if the order can't be prepared or stored. */
async function placeOrder<Request extends object>(
  payment: Payment<Request>,
): Promise<SentOutcome<Request> | null> {
  const isSameOwner = captureOwner();
  // After a change of account, the next account would pay.
  const mayGoOn = () => isSameOwner() && (payment.isWanted?.() ?? true);

  const entered = { ...payment, subject: payment.subject ?? "" };
  const choice = payment.choice ?? (await chooseOrder<Request>(entered));
  if (choice === "cancel" || !mayGoOn()) return null;
  const resumed = choice === "new" ? null : choice;
  const order = resumed ?? (await newOrder(payment));
  const endSending = noteOrderUnderWay(payment.scope, order);
  try {
    const ready = resumed ? await storeAgain(payment, order) : await prepareAndStore(payment, order, mayGoOn);
    return ready && (await sendOrder(payment, ready, { resumed, isSameOwner }));
  } finally {
    endSending();
  }
}

async function newOrder<Request extends object>({
  service,
  subject = "",
  request,
  summary,
  quote = "",
  newRequestId = generateRequestId,
}: Payment<Request>): Promise<OpenOrder<Request>> {
  const id = await newRequestId();
  return { id, service, subject, request, summary, quote, sentAt: correctedNow().getTime() };
}

async function storeAgain<Request extends object>(
  { scope }: Payment<Request>,
  open: OpenOrder<Request>,
): Promise<OpenOrder<Request>> {
  const order = { ...open, sentAt: correctedNow().getTime() };
  await keepOrder(scope, order).catch((error: unknown) => {
    // The order was stored when it was first sent. But if that was refused, the refusal would count for this request, too.
    if (open.refusedAt === open.sentAt) throw error;
  });
  return order;
}

/** Rejects with a text for the agent. */
const keepOrder = (scope: AccountScope, order: OpenOrder): Promise<void> =>
  keepOpenOrder(scope, order).catch(() => {
    throw new Error(NOT_STORED);
  });

/** Null if the order isn't wanted any more. It is only stored once it is complete. */
async function prepareAndStore<Request extends object>(
  { scope, prepare, undoPrepare }: Payment<Request>,
  order: OpenOrder<Request>,
  mayGoOn: () => boolean,
): Promise<OpenOrder<Request> | null> {
  let isReady = false;
  try {
    const request = (await prepare?.(order)) ?? order.request;
    if (!mayGoOn()) return null;
    // An upload may have taken minutes.
    const ready = { ...order, request, sentAt: correctedNow().getTime() };
    await keepOrder(scope, ready);
    isReady = mayGoOn();
    if (isReady) {
      await closeReplacedOrders(scope, ready);
      return ready;
    }
    await closeOpenOrder(scope, order.id);
    return null;
  } finally {
    if (!isReady) await undoPrepare?.(order).catch(() => undefined);
  }
}

/**
 * If an earlier request of a resumed order is still running, waits for its reply first, but not for long: a dead connection
 * can take minutes to fail. Never rejects. Resolves to null if the order isn't sent, or if a newer request of the same order
 * will bring the outcome.
 */
async function sendOrder<Request extends object>(
  payment: Payment<Request>,
  order: OpenOrder<Request>,
  { resumed, isSameOwner }: { resumed: OpenOrder<Request> | null; isSameOwner: () => boolean },
): Promise<SentOutcome<Request> | null> {
  const isResumed = resumed !== null;
  const key = requestKey(payment.scope, order);
  const earlier = requests.get(key);

  async function send(): Promise<SentOutcome<Request> | null> {
    const earlierOutcome = earlier && (await waitAtMost(PATIENCE_MS, earlier));
    if (!isSameOwner()) return null;
    const outcome = await sendAndRead(payment, order, resumed).catch(
      () => ({ kind: "open", reply: BROKEN_OFF, order, isResumed }) as const,
    );
    // If the agent misses this outcome, he resumes the order, and the copy is refused, too.
    if (outcome.kind === "refused") await markRefused(payment.scope, order.id, order.sentAt);
    return earlierOutcome && saysMore(earlierOutcome, outcome)
      ? { ...earlierOutcome, order, isResumed }
      : outcome;
  }
  const request = send();
  requests.set(key, request);
  const outcome = await request;
  const isNewest = requests.get(key) === request;
  if (isNewest) requests.delete(key);
  return isNewest || (outcome && isAccepted(outcome)) ? outcome : null;
}

/** Whether the reply to the earlier request says more than the one to its copy. If both were refused, nothing was paid. */
const saysMore = (earlier: SentOutcome, { kind, order }: SentOutcome): boolean =>
  kind === "open" && (isAccepted(earlier) || (earlier.kind === "refused" && order.isRepeatRefused === true));

const isAccepted = ({ kind }: SentOutcome) => kind === "done" || kind === "pending";

/** `resumed`: the order as it was before it was sent again; null for a new one. */
async function sendAndRead<Request extends object>(
  payment: Payment<Request>,
  order: OpenOrder<Request>,
  resumed: OpenOrder<Request> | null,
): Promise<SentOutcome<Request>> {
  const { scope, service, send, stateOf = orderState } = payment;
  const isResumed = resumed !== null;
  const reply = await send(order, isResumed);
  // An earlier try of a resumed order may have been carried out.
  if (reply.unsent && !isResumed)
    return { kind: "refused", reply: undoneReply(NOT_SENT, reply), order, isResumed };
  const kind = stateOf(reply, order);
  const sent = { kind, reply, order, isResumed };
  const latest = resumed ? await latestOf(payment, sent, resumed) : sent;
  // The server has accepted the order. If the agent misses this outcome, only an order that looks the same asks about it.
  if (latest.kind === "pending" || (latest.kind === "done" && paidService(service).isFollowed)) {
    await markOrderPending(scope, order.id, pickOperationReference(latest.reply));
  }
  if (latest.kind === "refused") notifyRefusedOrder();
  return latest;
}

/** The state of a resumed order, which the server has answered with its first reply or refused as a duplicate. */
async function latestOf<Request extends object>(
  payment: Payment<Request>,
  answer: SentOutcome<Request>,
  resumed: OpenOrder<Request>,
): Promise<SentOutcome<Request>> {
  const { scope, stateOf = orderState } = payment;
  const { kind, reply, order } = answer;
  if (kind === "open" && !isConflict(reply)) return answer;
  const newest = await presentState(payment, answer);
  if (newest) return { ...answer, kind: stateOf(newest, order), reply: newest };
  if (isAccepted(answer) || saysUndone(reply)) return answer;
  const { sentAt, refusedAt } = resumed;
  if (refusedAt === sentAt) return { ...answer, kind: "refused", reply: undoneReply(NOT_CARRIED_OUT, reply) };
  // The refusal of a repeated request says nothing about the first one, which may have been carried out. The agent looks
  // for the first one in the operations log, so the order gets back the time at which that was sent.
  await markRepeatRefused(scope, order.id, sentAt);
  return { ...answer, kind: "open", order: { ...order, sentAt, isRepeatRefused: true } };
}

/** The refusal of an order that never left the phone, or of which the server has refused every request. */
function undoneReply(result: string, reply: ReplyEnvelope): ReplyEnvelope {
  const error = [result, replyText(reply, "")].filter(Boolean).join("\n");
  return { success: false, notSubmitted: true, error };
}

/** Asks the server about the order. Resolves to null if nothing is known except the reply. */
async function presentState<Request extends object>(
  { scope, service, check }: Payment<Request>,
  { kind, reply, order }: SentOutcome<Request>,
): Promise<ReplyEnvelope | null> {
  if (check) return (await waitAtMost(PATIENCE_MS, check(order, reply))) ?? null;
  if (kind === "done" || paidService(service).isFollowed) return null;
  return replyFromLog(scope, kind === "pending" ? reply : { operationRef: order.reference });
}
