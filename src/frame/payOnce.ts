import { errorText } from "../lib/errors";
import { createSingleFlight } from "../lib/singleFlight";
import { untilForeground } from "../platform/appState";
import {
  closeOpenOrder,
  closeShownOrder,
  keepOpenOrder,
  markOrderPending,
  type OpenOrder,
} from "../services/openOrders";
import { notifyRefusedOrder } from "../services/operations/mutations";
import { pickOperationReference } from "../services/operations/references";
import { orderState, type OrderState } from "../services/orderState";
import type { ReplyEnvelope } from "../services/replies";
import { stableStringify } from "../services/requests/canonicalJson";
import { generateRequestId } from "../services/requests/requestId";
import { correctedNow } from "../services/serverClock";
import { captureOwner } from "../services/session/owner";
import { beginWork } from "../services/workUnderWay";
import { noteNewOutcome } from "../ui/justShown";
import { askWhichOrder, type EnteredOrder, findOpenOrders } from "./askWhichOrder";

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
 *     show: (outcome) => isStillHere() && show(outcome),
 *   });
 *
 * The request is stored with its key before it is sent. While its outcome is open, the next order of the same service and
 * subject asks which one is meant. A resumed order is sent again unchanged, so `send` and `show` must read everything from
 * the order they get, never from the form. Until the outcome was seen, nobody is signed out and no update restarts the app.
 */

export type Outcome<Request extends object = object> =
  | { kind: "unsent"; reason: string }
  | { kind: OrderState; reply: ReplyEnvelope; order: OpenOrder<Request>; isResumed: boolean };

export type SentOutcome<Request extends object = object> = Exclude<Outcome<Request>, { kind: "unsent" }>;

export interface Payment<Request extends object> extends Omit<EnteredOrder<Request>, "subject"> {
  /** What can only be written in one way, such as the line. Without it, every open order of the service counts. */
  subject?: string;
  /** What is sent, and what must be known about the order afterwards. */
  request: Request;
  /** The confirmed price as the server knows it. Confirmed again, it is the same order. */
  quote?: string;
  /**
   * The open order that the agent wants to finish, for example after a press on its outcome. Then no question is asked.
   */
  resume?: OpenOrder<Request>;
  /** The agent has just said that none of the open orders is meant. */
  isNew?: boolean;
  newRequestId?: () => Promise<string>;
  /**
   * Whether the agent is still on the screen and wants the order. Called before every step that can still be left out.
   */
  isWanted?: () => boolean;
  /**
   * What a new order needs before it is stored and sent, such as an upload. Returns the request if that has changed it. If
   * it fails, nothing is sent.
   */
  prepare?: (order: OpenOrder<Request>) => Promise<Request | void>;
  /** Undoes `prepare` for an order that isn't sent after all. */
  undoPrepare?: (order: OpenOrder<Request>) => Promise<unknown>;
  send: (order: OpenOrder<Request>, isResumed: boolean) => Promise<ReplyEnvelope>;
  /** Replaces `orderState` for services whose replies say more. It should use `orderState` for everything else. */
  stateOf?: (reply: ReplyEnvelope, isResumed: boolean) => OrderState;
  /** The feature lists accepted orders and follows them there, so a pending outcome closes the order once it was seen. */
  isFollowed?: boolean;
  /**
   * Shows the outcome. Resolves once it is on the screen or its alert was answered. Resolves to false if the agent
   * couldn't see it.
   */
  show: (outcome: Outcome<Request>) => boolean | Promise<boolean>;
}

const NOT_PREPARED = "تعذر تجهيز الطلب، فلم يُرسل ولم يُخصم شيء.";
const NOT_STORED = "تعذر حفظ مرجع الطلب على الهاتف، فلم يُرسل. أفرغ بعض مساحة التخزين ثم أعد المحاولة.";

/** Replaces the reply to a call that failed halfway, maybe after the order was sent. */
const BROKEN_OFF: ReplyEnvelope = { success: false, network_error: true };

interface ChosenOrder<Request extends object> {
  order: OpenOrder<Request>;
  isResumed: boolean;
}

const singleFlight = createSingleFlight();

/**
 * Never rejects. Resolves once the outcome was shown, or to null if the agent cancelled or left before the order was
 * sent.
 */
export async function payOnce<Request extends object>(
  payment: Payment<Request>,
): Promise<Outcome<Request> | null> {
  const endWork = beginWork();
  try {
    return await pay(payment);
  } finally {
    endWork();
  }
}

async function pay<Request extends object>(payment: Payment<Request>): Promise<Outcome<Request> | null> {
  let chosen: ChosenOrder<Request> | null;
  try {
    chosen = await takeOrder(payment);
  } catch (error) {
    const unsent = { kind: "unsent", reason: errorText(error, NOT_PREPARED) } as const;
    await showSafely(payment, unsent);
    return unsent;
  }
  if (!chosen) return null;

  const outcome = await sendOrder(payment, chosen);
  if (await showSafely(payment, outcome)) {
    noteNewOutcome();
    const { kind, order } = outcome;
    const isClosed = kind === "done" || kind === "refused" || (kind === "pending" && payment.isFollowed);
    // An outcome that appeared while the app was in the background is seen when the agent returns, unless Android has
    // ended the app.
    await (isClosed ? closeShownOrder(payment.scope, order.id) : untilForeground());
  }
  return outcome;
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

function sendOrder<Request extends object>(
  { scope, send, stateOf = orderState, isFollowed }: Payment<Request>,
  { order, isResumed }: ChosenOrder<Request>,
): Promise<SentOutcome<Request>> {
  return singleFlight(`send ${scope} ${order.id}`, async () => {
    const reply = await send(order, isResumed).catch(() => BROKEN_OFF);
    const kind = stateOf(reply, isResumed);
    // If the agent misses the outcome of an accepted order, only an order that looks the same asks about it.
    const isAccepted = kind === "pending" || (kind === "done" && isFollowed);
    if (isAccepted) await markOrderPending(scope, order.id, pickOperationReference(reply));
    if (kind === "refused") notifyRefusedOrder();
    return { kind, reply, order, isResumed };
  });
}

/** A second press while the order is being prepared gets the same order. */
async function takeOrder<Request extends object>(
  payment: Payment<Request>,
): Promise<ChosenOrder<Request> | null> {
  const { scope, service, subject, summary, isWanted = () => true } = payment;
  let isOwn = false;
  const take = () =>
    singleFlight(`prepare ${scope} ${stableStringify([service, subject, summary])}`, () => {
      isOwn = true;
      return makeReady(payment, isWanted);
    });
  const chosen = await take();
  // The other press may have been dropped because its screen was closed.
  return chosen || isOwn || !isWanted() ? chosen : take();
}

async function makeReady<Request extends object>(
  payment: Payment<Request>,
  isWanted: () => boolean,
): Promise<ChosenOrder<Request> | null> {
  const { scope, prepare, undoPrepare } = payment;
  const isSameOwner = captureOwner();
  // After a change of account, the next account would pay.
  const mayGoOn = () => isSameOwner() && isWanted();

  const open = await chooseOpenOrder(payment);
  if (open === "cancel" || !mayGoOn()) return null;
  if (open !== "new") {
    const order = { ...open, sentAt: correctedNow().getTime() };
    // Ignores a failure, as the order was stored when it was first sent.
    await keepOpenOrder(scope, order).catch(() => undefined);
    return isSameOwner() ? { order, isResumed: true } : null;
  }

  let order = await newOrder(payment);
  let isReady = false;
  try {
    const request = (await prepare?.(order)) ?? order.request;
    if (!mayGoOn()) return null;
    // An upload may have taken minutes.
    order = { ...order, request, sentAt: correctedNow().getTime() };
    await keepOpenOrder(scope, order).catch(refuseWithoutStorage);
    isReady = isSameOwner();
    return isReady ? { order, isResumed: false } : null;
  } finally {
    if (!isReady) {
      await closeOpenOrder(scope, order.id);
      await undoPrepare?.(order).catch(() => undefined);
    }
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

async function chooseOpenOrder<Request extends object>(
  payment: Payment<Request>,
): Promise<OpenOrder<Request> | "new" | "cancel"> {
  const { subject = "", quote, resume, isNew } = payment;
  if (resume) return resume;
  if (isNew) return "new";
  const open = await findOpenOrders({ ...payment, subject }).catch(refuseWithoutStorage);
  if (open.length === 0) return "new";
  return open.find((order) => quote && quote === order.quote) ?? askWhichOrder(payment, open);
}

function refuseWithoutStorage(): never {
  throw new Error(NOT_STORED);
}
