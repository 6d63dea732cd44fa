import { serialByKey } from "../lib/serialQueue";
import { createSingleFlight } from "../lib/singleFlight";
import { text } from "../lib/text";
import { asRecord, isRecord, parseJson } from "../lib/values";
import { storage } from "../platform/storage";
import { leavesOutcomeOpen, type ReplyEnvelope } from "./replies";
import { stableStringify } from "./requests/canonicalJson";
import { generateRequestId } from "./requests/requestId";
import { isPersistentAccountScope, type AccountScope } from "./session/accountScope";
import { captureOwner } from "./session/owner";
import { deferredSessionResponse } from "./session/secureSession";
import { writeJson } from "./stored";

/*
 * What the phone knows of paid orders whose outcome nobody has read; it survives the end of the app. Everything that
 * costs money goes through src/frame/payOnce.ts, which keeps them.
 */

export interface PaidOutcome {
  reply: ReplyEnvelope;
  /** Call it once the reply is on the screen: unless the outcome is uncertain, the next such order is a new one. */
  markSeen: () => Promise<void>;
}

export interface PaidAttemptOptions {
  /** The reply speaks about the order, whatever its status. */
  isAboutOrder?: (reply: ReplyEnvelope) => boolean;
  newRequestId?: () => Promise<string>;
  /** The price that the person confirmed, as the server knows it. */
  quote?: string;
}

/** An order whose outcome nobody has seen. */
export interface OpenAttempt {
  id: string;
  /** When it was sent last, in epoch ms. */
  at: number;
  /** Empty for an order without one. */
  quote: string;
  /** As the person confirmed it, with its currency; empty where that is not known. */
  price: string;
}

type Attempts = Readonly<Record<string, OpenAttempt>>;

const LIFETIME_MS = 24 * 60 * 60 * 1000;
const NOT_STORED = "تعذر حفظ مرجع الطلب على الهاتف، فلم يُرسل. أفرغ بعض مساحة التخزين ثم أعد المحاولة.";

/** Stands in for the answer of a call that failed half-way, maybe after the order had gone out. */
const BROKEN_OFF: ReplyEnvelope = { success: false, network_error: true };

const attemptsByScope = new Map<AccountScope, Attempts>();
const singleFlight = createSingleFlight();

const nameOf = (order: unknown) => stableStringify(order) ?? "";
const flightKey = (scope: AccountScope, name: string) => `${scope} ${name}`;

/** Pressing twice sends once: who pays for the same order while it is under way gets the same outcome. */
export function paidAttempt(
  scope: AccountScope,
  order: unknown,
  send: (requestId: string, quote: string) => Promise<ReplyEnvelope>,
  { isAboutOrder, newRequestId = generateRequestId, quote = "" }: PaidAttemptOptions = {},
): Promise<PaidOutcome> {
  const name = nameOf(order);
  const owner = captureOwner();
  return singleFlight(flightKey(scope, name), async () => {
    const attempt = await keepAttempt(scope, name, newRequestId, quote).catch(() => null);
    if (!attempt) return notSent({ success: false, error: NOT_STORED });
    const { id, isResumed } = attempt;
    // Whoever is signed in by now would pay.
    const answer = owner.isCurrent()
      ? await send(id, attempt.quote).catch(() => BROKEN_OFF)
      : deferredSessionResponse({ session_changed: true });
    const outcomeUnknown = !isAboutOrder?.(answer) && leavesOutcomeOpen(answer);
    const reply = { ...answer, outcomeUnknown, ...(isResumed && { resumedAttempt: true }) };
    const markSeen = async () => {
      if (!outcomeUnknown) await dropAttempt(scope, name, id);
    };
    return { reply, markSeen };
  });
}

const notSent = (reply: ReplyEnvelope): PaidOutcome => ({ reply, markSeen: async () => undefined });

/** The like order whose outcome is still open; null when there is none. */
export async function openPaidAttempt(scope: AccountScope, order: unknown): Promise<OpenAttempt | null> {
  return withAttempts(scope, async (attempts) => attempts[nameOf(order)] ?? null);
}

/** Stores the attempt in the place of an earlier like one, before it is sent: the app may be closed while it is under way. */
export async function keepPaidAttempt(
  scope: AccountScope,
  order: unknown,
  attempt: Omit<OpenAttempt, "at">,
): Promise<void> {
  const name = nameOf(order);
  await withAttempts(scope, async (attempts) => {
    const stored = store(scope, { ...attempts, [name]: { ...attempt, at: Date.now() } });
    // What tells an order that is tried again from a new one is stored already.
    await (attempts[name]?.id === attempt.id ? stored.catch(() => undefined) : stored);
  });
}

/** The outcome of the attempt with this id is known and read: the next like order is a new one. */
export const settlePaidAttempt = (scope: AccountScope, order: unknown, id: string): Promise<void> =>
  dropAttempt(scope, nameOf(order), id);

/** For who learns the outcome in another way, such as a status call: the next such order is a new one. */
export async function forgetPaidAttempt(scope: AccountScope, order: unknown): Promise<void> {
  const name = nameOf(order);
  // One that is under way ends first: a new one would only get its outcome.
  await singleFlight.hasEnded(flightKey(scope, name));
  await dropAttempt(scope, name);
}

/** The id is stored before the order is sent, as the app may be closed while it is under way. */
function keepAttempt(
  scope: AccountScope,
  name: string,
  newId: () => Promise<string>,
  confirmedQuote: string,
) {
  return withAttempts(scope, async (attempts) => {
    const open = attempts[name];
    const id = open?.id ?? (await newId());
    const quote = open?.quote ?? confirmedQuote;
    const price = open?.price ?? "";
    const stored = store(scope, { ...attempts, [name]: { id, quote, price, at: Date.now() } });
    // The id of an open one is stored already.
    await (open ? stored.catch(() => undefined) : stored);
    return { id, quote, isResumed: open !== undefined };
  });
}

/** With an id, a later attempt at the same order stays. */
function dropAttempt(scope: AccountScope, name: string, id?: string): Promise<void> {
  return withAttempts(scope, async ({ [name]: dropped, ...others }) => {
    if (!dropped || (id && dropped.id !== id)) return;
    attemptsByScope.set(scope, others);
    await store(scope, others).catch(() => undefined);
  });
}

/** One at a time for each account. Rejects when the storage does: what may be open is not known then. */
function withAttempts<T>(scope: AccountScope, use: (attempts: Attempts) => Promise<T>): Promise<T> {
  return serialByKey(storageKey(scope), async () => {
    const held = attemptsByScope.get(scope) ?? (await readStored(scope));
    attemptsByScope.set(scope, held);
    return use(held);
  });
}

const storageKey = (scope: AccountScope) => `@sarvo_paid_attempts_v1:${scope}`;

async function store(scope: AccountScope, attempts: Attempts): Promise<void> {
  if (isPersistentAccountScope(scope)) await writeJson(storageKey(scope), attempts);
  attemptsByScope.set(scope, attempts);
}

/**
 * What an earlier run left open. Only here is an attempt given up for its age: in the run that sent it, a clock that is set
 * right would end it too.
 */
async function readStored(scope: AccountScope): Promise<Attempts> {
  const json = isPersistentAccountScope(scope) ? await storage.getItem(storageKey(scope)) : null;
  const attempts: Record<string, OpenAttempt> = {};
  for (const [name, attempt] of Object.entries(asRecord(parseJson(json ?? "")))) {
    if (!isRecord(attempt) || typeof attempt.id !== "string" || typeof attempt.at !== "number") continue;
    if (Date.now() - attempt.at < LIFETIME_MS) {
      attempts[name] = {
        id: attempt.id,
        at: attempt.at,
        quote: text(attempt.quote),
        price: text(attempt.price),
      };
    }
  }
  return attempts;
}
