import { serialByKey } from "../lib/serialQueue";
import { text } from "../lib/text";
import { toNumber } from "../lib/numbers";
import { asRecord, isRecord, parseJson } from "../lib/values";
import { untilForeground, untilRead } from "../platform/appState";
import { captureDrawing } from "../platform/drawing";
import { storage } from "../platform/storage";
import { stableStringify } from "./requests/canonicalJson";
import { isServerTimeKnown, latestServerTime, presentMoment } from "./serverClock";
import { isPersistentAccountScope, type AccountScope } from "./session/accountScope";
import { captureOwner } from "./session/owner";
import { writeJson } from "./stored";

/*
 * What the phone knows of paid orders whose outcome nobody has read; it survives the end of the app. Everything that
 * costs money goes through src/frame/payOnce.ts, which keeps them.
 */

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

interface KeptAttempt extends OpenAttempt {
  /** By the server's clock, as the phone's may be days off; 0 where no reply had told it yet. */
  agesFrom: number;
}

type Attempts = Readonly<Record<string, KeptAttempt>>;

const LIFETIME_MS = 24 * 60 * 60 * 1000;

const attemptsByScope = new Map<AccountScope, Attempts>();

/** The attempts whose outcome has just come to the screen, by their ids: does it still stand there? */
const shownOutcomes = new Map<string, () => boolean>();

const isShown = ({ id }: OpenAttempt) => shownOutcomes.get(id)?.() === true;

const nameOf = (order: unknown) => stableStringify(order) ?? "";

/** The like order whose outcome is still open; null when there is none. */
export async function openPaidAttempt(scope: AccountScope, order: unknown): Promise<OpenAttempt | null> {
  return withAttempts(scope, async (attempts) => {
    const attempt = attempts[nameOf(order)];
    return attempt && !isShown(attempt) ? attempt : null;
  });
}

/** Every order whose outcome is still open, by what it was called. */
export async function openPaidOrders(scope: AccountScope): Promise<unknown[]> {
  return withAttempts(scope, async (attempts) =>
    Object.entries(attempts).flatMap(([name, attempt]) => (isShown(attempt) ? [] : [parseJson(name)])),
  );
}

/** Before the attempt is sent, as the app may be closed while it is under way. It takes the place of an earlier like one. */
export async function keepPaidAttempt(
  scope: AccountScope,
  order: unknown,
  attempt: Omit<OpenAttempt, "at">,
): Promise<void> {
  const name = nameOf(order);
  shownOutcomes.delete(attempt.id);
  await withAttempts(scope, async (attempts) => {
    const at = presentMoment().getTime();
    const kept = { ...attempt, at, agesFrom: isServerTimeKnown() ? at : 0 };
    const stored = store(scope, { ...attempts, [name]: kept });
    // What tells an order that is tried again from a new one is stored already.
    await (attempts[name]?.id === attempt.id ? stored.catch(() => undefined) : stored);
  });
}

/**
 * The outcome of this attempt was read, so that the next like order is a new one. A later like attempt stays open. Never
 * rejects: what the storage keeps is asked about once more.
 */
export async function settlePaidAttempt(scope: AccountScope, order: unknown, id: string): Promise<void> {
  await withAttempts(scope, async ({ [nameOf(order)]: settled, ...others }) => {
    if (settled?.id !== id) return;
    attemptsByScope.set(scope, others);
    await store(scope, others);
  }).catch(() => undefined);
}

/**
 * The same for an outcome that has come to the screen. Should that be taken away before anybody can have read it, as
 * Android or the end of a session may do, the attempt is open again.
 */
export async function settleShownAttempt(scope: AccountScope, order: unknown, id: string): Promise<void> {
  const owner = captureOwner();
  const drawing = captureDrawing();
  const isStillShown = () => owner.isCurrent() && drawing.stands();
  await untilForeground();
  if (!isStillShown()) return;
  shownOutcomes.set(id, isStillShown);
  void settleOnceRead(scope, order, id);
}

async function settleOnceRead(scope: AccountScope, order: unknown, id: string): Promise<void> {
  const isStillShown = shownOutcomes.get(id);
  await untilRead();
  // The order may have been sent again meanwhile.
  if (shownOutcomes.get(id) !== isStillShown) return;
  if (isStillShown?.()) await settlePaidAttempt(scope, order, id);
  shownOutcomes.delete(id);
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
 * What an earlier run left open. Only here is an attempt given up for its age, and only by the server's word: whoever
 * still sees the outcome on the screen may try again days later.
 */
async function readStored(scope: AccountScope): Promise<Attempts> {
  const json = isPersistentAccountScope(scope) ? await storage.getItem(storageKey(scope)) : null;
  const now = latestServerTime();
  const attempts: Record<string, KeptAttempt> = {};
  for (const [name, attempt] of Object.entries(asRecord(parseJson(json ?? "")))) {
    if (!isRecord(attempt) || typeof attempt.id !== "string" || typeof attempt.at !== "number") continue;
    const agesFrom = toNumber(attempt.agesFrom) || now;
    if (now - agesFrom < LIFETIME_MS) {
      attempts[name] = {
        id: attempt.id,
        at: attempt.at,
        agesFrom,
        quote: text(attempt.quote),
        price: text(attempt.price),
      };
    }
  }
  return attempts;
}
