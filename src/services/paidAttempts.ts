import { serialByKey } from "../lib/serialQueue";
import { createSingleFlight } from "../lib/singleFlight";
import { asRecord, isRecord } from "../lib/values";
import { isUncertain, type ReplyEnvelope } from "./replies";
import { stableStringify } from "./requests/canonicalJson";
import { generateRequestId } from "./requests/requestId";
import { isPersistentAccountScope, type AccountScope } from "./session/accountScope";
import { captureOwner } from "./session/owner";
import { deferredSessionResponse } from "./session/secureSession";
import { readJson, writeJson } from "./stored";

/*
 * The rule for everything that costs money: nothing is paid twice because a reply was lost.
 *
 *   const { reply, markSeen } = await paidAttempt(scope, ["recharge", phone, amount], (client_trx_id) =>
 *     API.telecomRecharge({ ...order, client_trx_id }),
 *   );
 *   show(reply);   // uncertain when isUncertain(reply), never failed
 *   void markSeen();
 *
 * The second argument says what the person would call the same order: for whom, what and how much; no price, quote or
 * time. Until the person has seen how it ended, the same order goes out under the same id, also when the app was
 * closed in between, so that the server can tell a repeat from a second order. The reply to such a repeat has
 * `resumedAttempt` true: it may be the first try's, so who meant to buy twice must be told.
 */

export interface PaidOutcome {
  reply: ReplyEnvelope;
  /** Call it once the reply is on the screen: unless the outcome is uncertain, the next such order is a new one. */
  markSeen: () => Promise<void>;
}

interface Attempt {
  id: string;
  /** Epoch ms. */
  at: number;
}

type Attempts = Readonly<Record<string, Attempt>>;

const LIFETIME_MS = 24 * 60 * 60 * 1000;

const attemptsByScope = new Map<AccountScope, Attempts>();
const singleFlight = createSingleFlight();

/** Pressing twice sends once: who pays for the same order while it is under way gets the same outcome. */
export function paidAttempt(
  scope: AccountScope,
  order: unknown,
  send: (requestId: string) => Promise<ReplyEnvelope>,
  newRequestId: () => Promise<string> = generateRequestId,
): Promise<PaidOutcome> {
  const name = stableStringify(order) ?? "";
  const owner = captureOwner();
  return singleFlight(`${scope} ${name}`, async () => {
    const { id, isResumed } = await keepAttempt(scope, name, newRequestId);
    // Whoever is signed in by now would pay.
    const answer = owner.isCurrent() ? await send(id) : deferredSessionResponse({ session_changed: true });
    const reply = isResumed ? { ...answer, resumedAttempt: true } : answer;
    const markSeen = async () => {
      if (!isUncertain(reply)) await dropAttempt(scope, name, id);
    };
    return { reply, markSeen };
  });
}

/** For who learns the outcome in another way, such as a status call: the next such order is a new one. */
export function forgetPaidAttempt(scope: AccountScope, order: unknown): Promise<void> {
  return dropAttempt(scope, stableStringify(order) ?? "");
}

/** The id is stored before the order is sent, as the app may be closed while it is under way. */
function keepAttempt(scope: AccountScope, name: string, newId: () => Promise<string>) {
  return changeAttempts(scope, async (attempts) => {
    const kept = attempts[name];
    const id = kept?.id ?? (await newId());
    return {
      attempts: { ...attempts, [name]: { id, at: Date.now() } },
      result: { id, isResumed: kept !== undefined },
    };
  });
}

/** With an id, a later attempt at the same order stays. */
function dropAttempt(scope: AccountScope, name: string, id?: string): Promise<void> {
  return changeAttempts(scope, async (held) => {
    const { [name]: dropped, ...attempts } = held;
    return { attempts: id && dropped?.id !== id ? held : attempts, result: undefined };
  });
}

function changeAttempts<T>(
  scope: AccountScope,
  change: (attempts: Attempts) => Promise<{ attempts: Attempts; result: T }>,
): Promise<T> {
  const key = `@sarvo_paid_attempts_v1:${scope}`;
  return serialByKey(key, async () => {
    const held = attemptsByScope.get(scope) ?? readAttempts(await readJson(key));
    const fresh = Object.entries(held).filter(([, attempt]) => Date.now() - attempt.at < LIFETIME_MS);
    const { attempts, result } = await change(Object.fromEntries(fresh));
    attemptsByScope.set(scope, attempts);
    // What cannot be stored is still held for this run.
    if (isPersistentAccountScope(scope)) await writeJson(key, attempts).catch(() => undefined);
    return result;
  });
}

function readAttempts(stored: unknown): Attempts {
  const attempts: Record<string, Attempt> = {};
  for (const [name, attempt] of Object.entries(asRecord(stored))) {
    if (isRecord(attempt) && typeof attempt.id === "string" && typeof attempt.at === "number") {
      attempts[name] = { id: attempt.id, at: attempt.at };
    }
  }
  return attempts;
}
