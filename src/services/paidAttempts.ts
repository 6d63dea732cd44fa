import { toNumber } from "../lib/numbers";
import { serialByKey } from "../lib/serialQueue";
import { text } from "../lib/text";
import { asList, asRecord, isRecord, parseJson } from "../lib/values";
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
  /** The number or player, as it was typed, if the log names one for such an order. */
  target?: string;
  /** What was ordered at this price, if the order names it anew: tried again, it must be word for word the same. */
  request?: object;
  /** Of its entry in the log, once the server has taken the order without saying how it ends. */
  reference?: string;
}

interface KeptAttempt extends OpenAttempt {
  /** By the server's clock, as the phone's may be days off; 0 where no reply had told it yet. */
  agesFrom: number;
}

/** By what the orders are called; like ones together, the latest first. */
type Attempts = Readonly<Record<string, readonly KeptAttempt[]>>;

const LIFETIME_MS = 24 * 60 * 60 * 1000;

/** Less than a day old, as far as the server has told. */
const isRecent = ({ agesFrom }: KeptAttempt) => !agesFrom || latestServerTime() - agesFrom < LIFETIME_MS;

const attemptsByScope = new Map<AccountScope, Attempts>();

/** The attempts whose outcome has just come to the screen, by their ids: does it still stand there? */
const shownOutcomes = new Map<string, () => boolean>();

const isOpen = ({ id }: KeptAttempt) => !shownOutcomes.get(id)?.();

const nameOf = (order: unknown) => stableStringify(order) ?? "";

/** The like orders whose outcome is still open, the latest first. */
export async function openPaidAttempts(scope: AccountScope, order: unknown): Promise<OpenAttempt[]> {
  return withAttempts(scope, async (attempts) => (attempts[nameOf(order)] ?? []).filter(isOpen));
}

/** The latest of them; null when there is none. */
export async function openPaidAttempt(scope: AccountScope, order: unknown): Promise<OpenAttempt | null> {
  const [latest = null] = await openPaidAttempts(scope, order);
  return latest;
}

/** Every order whose outcome is still open, with what it was called. */
export async function openPaidOrders(scope: AccountScope): Promise<(OpenAttempt & { order: unknown })[]> {
  return withAttempts(scope, async (attempts) =>
    Object.entries(attempts).flatMap(([name, like]) =>
      like.filter(isOpen).map((attempt) => ({ ...attempt, order: parseJson(name) })),
    ),
  );
}

/** Before the attempt is sent, as the app may be closed while it is under way. Earlier like ones stay open for a day. */
export async function keepPaidAttempt(
  scope: AccountScope,
  order: unknown,
  attempt: Omit<OpenAttempt, "at">,
): Promise<void> {
  const name = nameOf(order);
  shownOutcomes.delete(attempt.id);
  await withAttempts(scope, async (attempts) => {
    const at = presentMoment().getTime();
    const like = attempts[name] ?? [];
    const known = like.find(({ id }) => id === attempt.id);
    const kept = { ...known, ...attempt, at, agesFrom: isServerTimeKnown() ? at : 0 };
    const others = like.filter(({ id }) => id !== attempt.id);
    const stored = store(scope, { ...attempts, [name]: [kept, ...others.filter(isRecent)] });
    // What tells an order that is tried again from a new one is stored already.
    await (others.length < like.length ? stored.catch(() => undefined) : stored);
  });
}

/** Where the log will tell how an order ends that the server has taken. Never rejects. */
export async function noteReference(
  scope: AccountScope,
  order: unknown,
  id: string,
  reference: string,
): Promise<void> {
  const name = nameOf(order);
  await withAttempts(scope, async (attempts) => {
    const like = attempts[name] ?? [];
    const noted = like.map((attempt) => (attempt.id === id ? { ...attempt, reference } : attempt));
    await store(scope, { ...attempts, [name]: noted });
  }).catch(() => undefined);
}

/**
 * The outcome of this attempt was read, so that it is asked about no more. Other like ones stay open. Never rejects: what
 * the storage keeps is asked about once more.
 */
export async function settlePaidAttempt(scope: AccountScope, order: unknown, id: string): Promise<void> {
  await withAttempts(scope, async ({ [nameOf(order)]: like = [], ...others }) => {
    const open = like.filter((attempt) => attempt.id !== id);
    if (open.length === like.length) return;
    const left = open.length ? { ...others, [nameOf(order)]: open } : others;
    attemptsByScope.set(scope, left);
    await store(scope, left);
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
  // Earlier versions of the app know one attempt of each name, and read it from there.
  const stored = Object.entries(attempts).map(([name, [latest, ...earlier]]) => [
    name,
    { ...latest, earlier },
  ]);
  if (isPersistentAccountScope(scope)) await writeJson(storageKey(scope), Object.fromEntries(stored));
  attemptsByScope.set(scope, attempts);
}

/**
 * What an earlier run left open. Otherwise an attempt is given up for its age only as a like one takes its place: whoever
 * still sees the outcome on the screen may try again days later.
 */
async function readStored(scope: AccountScope): Promise<Attempts> {
  const json = isPersistentAccountScope(scope) ? await storage.getItem(storageKey(scope)) : null;
  const attempts: Record<string, KeptAttempt[]> = {};
  for (const [name, latest] of Object.entries(asRecord(parseJson(json ?? "")))) {
    const like = [latest, ...asList(asRecord(latest).earlier)].flatMap(readAttempt);
    const present = presentName(name);
    if (like.length > 0) attempts[present] = [...(attempts[present] ?? []), ...like];
  }
  return attempts;
}

/** Earlier versions of the app also named the mode of a recharge. */
function presentName(name: string): string {
  const [kind, phone, , amount] = asList(parseJson(name));
  return kind === "recharge" && amount !== undefined ? nameOf([kind, phone, amount]) : name;
}

function readAttempt(stored: unknown): KeptAttempt[] {
  const { id, at, quote, price, target, request, reference, agesFrom } = asRecord(stored);
  const sent = { id: text(id), at: toNumber(at), agesFrom: toNumber(agesFrom) || latestServerTime() };
  const order = { quote: text(quote), price: text(price), target: text(target), reference: text(reference) };
  const kept = { ...sent, ...order, ...(isRecord(request) && { request }) };
  return kept.id && kept.at > 0 && isRecent(kept) ? [kept] : [];
}
