import { errorText } from "../lib/errors";
import { createSingleFlight } from "../lib/singleFlight";
import { untilForeground } from "../platform/appState";
import { notifyRefusedOrder } from "../services/operations/mutations";
import { pickOperationReference } from "../services/operations/references";
import {
  keepPaidAttempt,
  noteReference,
  openPaidAttempts,
  settlePaidAttempt,
  settleShownAttempt,
  type OpenAttempt,
} from "../services/paidAttempts";
import { isDone, leavesOutcomeOpen, type ReplyEnvelope } from "../services/replies";
import { stableStringify } from "../services/requests/canonicalJson";
import { generateRequestId } from "../services/requests/requestId";
import type { AccountScope } from "../services/session/accountScope";
import { captureOwner } from "../services/session/owner";
import { beginWork } from "../services/workUnderWay";
import { tellNewOutcome } from "../ui/justShown";
import { askWhichOrder } from "./askWhichOrder";

/*
 * The one way to everything that costs money, from the press until its outcome was read. Nothing is paid twice because a
 * reply was lost, and no sale is shown that did not take place.
 *
 *   await payOnce({
 *     scope,
 *     order: ["recharge", phone, amount],
 *     price: rialsText(price, 2),
 *     isWanted: isStillHere,
 *     send: ({ id }) => API.telecomRecharge({ ...body, client_trx_id: id }),
 *     tell: (reply) => isStillHere() && show(reply),
 *   });
 *
 * Where the outcome of a like order is open, the person is asked which one is meant. An order that is tried again goes
 * out with its first id, so that the server can tell it from a second one. Until the outcome was read nobody is signed
 * out and no update restarts the app; what nobody has read stays open, also when the app ends.
 */

export interface Attempt extends Omit<OpenAttempt, "at"> {
  /** It was sent before, and nobody has read how it ended. */
  isResumed: boolean;
}

export interface Payment {
  scope: AccountScope;
  /** What the person would call the same order: for whom, what and how much; no price, quote or time. */
  order: unknown;
  /** As it stood on the screen when the person confirmed it, with its currency. */
  price: string;
  /** The confirmed price as the server knows it. Confirmed once more, it stands for the same order. */
  quote?: string;
  /** The number or player that the log names for such an order, if it names one. */
  target?: string;
  /** For an order that goes out with all that was priced: `attempt.request` then has it as it was at the first try. */
  request?: object;
  /** A press on the outcome that told of the order: nobody needs to be asked which one is meant. */
  isRetry?: boolean;
  /** The person has just said that none of the open ones is meant. */
  isNew?: boolean;
  /** A like one that is open by the word of the feature's own records, however old. */
  knownOpen?: OpenAttempt | null;
  newRequestId?: () => Promise<string>;
  /** The person is still there and still wants it. Asked before every step that can be left out. */
  isWanted?: () => boolean;
  /** What must stand before money moves, such as a note in the library or an upload. Where it fails nothing is sent. */
  prepare?: (attempt: Attempt) => Promise<unknown>;
  /** Takes back what `prepare` has left of a new order that isn't sent after all. */
  undoPrepare?: (attempt: Attempt) => Promise<unknown>;
  /** A resumed order goes out with the id and the quote of its first try. */
  send: (attempt: Attempt) => Promise<ReplyEnvelope>;
  /** The server has taken the order and can't say yet how it ends: as open as one whose reply was lost. */
  isPending?: (reply: ReplyEnvelope) => boolean;
  /** The reply speaks about the order, though its status is one that refuses requests. */
  isAboutOrder?: (reply: ReplyEnvelope) => boolean;
  /**
   * Shows how the order ended, whoever is there by now: `isUncertain(reply)` is neither done nor failed, and with
   * `reply.resumedAttempt` it may be the first try's outcome. Without an attempt nothing was sent. Ends when the person
   * has it on the screen, or has answered its alert; false when nobody was there.
   */
  tell: (reply: ReplyEnvelope, attempt?: Attempt) => boolean | Promise<boolean>;
}

const NOT_PREPARED = "تعذر تجهيز الطلب، فلم يُرسل ولم يُخصم شيء.";
const STILL_OPEN = "لم يُرسل الطلب مرة أخرى، ولم تتأكد نتيجة إرساله السابق بعد.";
const NOT_STORED = "تعذر حفظ مرجع الطلب على الهاتف، فلم يُرسل. أفرغ بعض مساحة التخزين ثم أعد المحاولة.";

/** Stands in for the answer of a call that failed half-way, maybe after the order had gone out. */
const BROKEN_OFF: ReplyEnvelope = { success: false, network_error: true };

/** An order that was sent before could not be sent again: how it ended is as open as it was. */
class StillOpen extends Error {
  constructor(
    reason: string,
    readonly attempt: Attempt,
  ) {
    super(`${reason}\n${STILL_OPEN}`.trim());
  }
}

const singleFlight = createSingleFlight();

/** Never rejects. Resolves once the outcome was told; to null when nothing was sent because nobody wanted it any more. */
export async function payOnce(payment: Payment): Promise<ReplyEnvelope | null> {
  const endWork = beginWork();
  try {
    return await pay(payment);
  } finally {
    endWork();
  }
}

async function pay(payment: Payment): Promise<ReplyEnvelope | null> {
  const { scope, order } = payment;
  let attempt: Attempt | null;
  try {
    attempt = await takeAttempt(payment);
  } catch (error) {
    const refusal = { success: false, error: errorText(error, NOT_PREPARED) };
    const isOpen = error instanceof StillOpen;
    const reply = isOpen ? { ...refusal, outcomeUnknown: true, resumedAttempt: true } : refusal;
    await tellSafely(payment, reply, isOpen ? error.attempt : undefined);
    return reply;
  }
  if (!attempt) return null;

  const reply = await sendAttempt(payment, attempt);
  if (await tellSafely(payment, reply, attempt)) {
    tellNewOutcome();
    // What was shown while the app was away is read at the return, if Android hasn't ended the app by then.
    await (reply.outcomeUnknown ? untilForeground() : settleShownAttempt(scope, order, attempt.id));
  }
  return reply;
}

/** What broke while it was told may not have been read. */
async function tellSafely({ tell }: Payment, ...ending: Parameters<Payment["tell"]>): Promise<boolean> {
  try {
    return await tell(...ending);
  } catch (error) {
    console.warn("The outcome of an order could not be told:", error);
    return false;
  }
}

function sendAttempt(payment: Payment, attempt: Attempt): Promise<ReplyEnvelope> {
  const { scope, order, send, isPending, isAboutOrder } = payment;
  return singleFlight(`send ${scope} ${attempt.id}`, async () => {
    const answer = await send(attempt).catch(() => BROKEN_OFF);
    const isTaken = isPending?.(answer);
    const reference = isTaken ? pickOperationReference(answer) : "";
    if (reference) await noteReference(scope, order, attempt.id, reference);
    const outcomeUnknown = isTaken || (!isAboutOrder?.(answer) && leavesOutcomeOpen(answer));
    if (!outcomeUnknown && !isDone(answer)) notifyRefusedOrder();
    return { ...answer, outcomeUnknown, ...(attempt.isResumed && { resumedAttempt: true }) };
  });
}

/** Pressing twice makes one attempt: who presses while it is made ready gets the same one. */
async function takeAttempt(payment: Payment): Promise<Attempt | null> {
  const { scope, order, isWanted = () => true } = payment;
  let isOwn = false;
  const take = () =>
    singleFlight(`ready ${scope} ${stableStringify(order)}`, () => {
      isOwn = true;
      return makeReady(payment, isWanted);
    });
  const attempt = await take();
  // The other press may have been given up with its screen.
  return attempt || isOwn || !isWanted() ? attempt : take();
}

async function makeReady(payment: Payment, isWanted: () => boolean): Promise<Attempt | null> {
  const { scope, order } = payment;
  const owner = captureOwner();
  // Whoever is signed in by then would pay.
  const mayGoOn = () => owner.isCurrent() && isWanted();

  const attempt = await chooseAttempt(payment);
  if (!attempt || !mayGoOn()) return null;
  let isReady = false;
  try {
    await payment.prepare?.(attempt);
    if (!mayGoOn()) return null;
    const { isResumed, ...kept } = attempt;
    await keepPaidAttempt(scope, order, kept).catch(refuseWithoutStorage);
    isReady = owner.isCurrent();
    return isReady ? attempt : null;
  } catch (error) {
    throw attempt.isResumed ? new StillOpen(errorText(error, ""), attempt) : error;
  } finally {
    if (!isReady && !attempt.isResumed) {
      await settlePaidAttempt(scope, order, attempt.id);
      await payment.undoPrepare?.(attempt).catch(() => undefined);
    }
  }
}

async function chooseAttempt(payment: Payment): Promise<Attempt | null> {
  const { isNew, newRequestId = generateRequestId } = payment;
  const choice = isNew ? "new" : await chooseOrder(payment);
  if (choice === "cancel") return null;
  const isResumed = choice !== "new";
  const { quote = "", price, target, request } = isResumed ? choice : payment;
  return { id: isResumed ? choice.id : await newRequestId(), quote, price, target, request, isResumed };
}

async function chooseOrder(payment: Payment): Promise<OpenAttempt | "new" | "cancel"> {
  const { scope, order, quote, target, isRetry, knownOpen } = payment;
  const kept = await openPaidAttempts(scope, order).catch(refuseWithoutStorage);
  const isUnkept = knownOpen && kept.every(({ id }) => id !== knownOpen.id);
  const open = isUnkept ? [...kept, knownOpen].sort((one, other) => other.at - one.at) : kept;
  const [latest] = open;
  if (!latest) return "new";
  const meant = isRetry ? latest : open.find((attempt) => quote && quote === attempt.quote);
  if (meant) return meant;
  return askWhichOrder(scope, order, open, target);
}

function refuseWithoutStorage(): never {
  throw new Error(NOT_STORED);
}
