/*
 * Finds the referral code of one account and keeps it in memory. load answers from the entry,
 * joins a load under way or repeats a remembered failure, and otherwise starts find, which tries
 * the phone and then the server. A load counts as current while its entry and the session epoch
 * are unchanged, and this is checked again after each wait. The services are passed in, so a store
 * can be built over others.
 */
import type { KeyValueStore } from "../../../platform/storageTypes";
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { isDone, type ReplyEnvelope } from "../../../services/replies";
import { isPersistentAccountScope } from "../../../services/session/accountScope";
import { getAuthSessionOwnerEpoch } from "../../../services/session/secureSession";
import { REFERRAL_CODE_PATTERN } from "../referralCode";

export const referralStorageKey = (scope: string) => `@sv_referral_code_v1:${scope}`;

interface Entry {
  scope: string;
  code: string;
  /** Kept after a failure, so that the server is asked again only if the user retries. */
  error: string;
  /**
   * The load under way, shared by callers that ask meanwhile, or null when there is none.
   */
  flight: Promise<string> | null;
}

interface Services {
  storage: Pick<KeyValueStore, "getItem" | "setItem">;
  loadCode: () => Promise<ReplyEnvelope>;
  /** Changes when another account signs in. */
  epoch: () => number;
}

/** Loads an account's referral code from memory, else from the phone, else from the server. Remembers one account. */
export function createReferralCodeStore(services: Services) {
  let entry: Entry | null = null;

  async function find(own: Entry, isCurrent: () => boolean): Promise<string> {
    const key = referralStorageKey(own.scope);
    // A failed read counts as no stored code, so the server is asked instead.
    const stored = await services.storage.getItem(key).catch(() => null);
    if (isCurrent() && stored && REFERRAL_CODE_PATTERN.test(stored)) return stored;

    // If the account changed during the read, no request is made. Asking now could fetch the code
    // of another account.
    const reply = isCurrent() ? await services.loadCode() : null;
    const code = reply?.code;
    if (!isCurrent() || !isDone(reply) || typeof code !== "string" || !REFERRAL_CODE_PATTERN.test(code)) {
      throw new Error("No referral code.");
    }
    // Not awaited, and a failure is ignored: the code is still returned, and a later start asks
    // the server again.
    void services.storage.setItem(key, code).catch(() => undefined);
    return code;
  }

  async function load(scope: string, { retry = false } = {}): Promise<string> {
    if (!isPersistentAccountScope(scope)) throw new Error("تعذر تحديد الحساب.");
    // Another scope replaces the entry, which also makes a load still running for the old one no
    // longer current.
    if (entry?.scope !== scope) entry = { scope, code: "", error: "", flight: null };
    const own = entry;
    // The order matters: a known code wins, then a running load, and the remembered error comes
    // last. So a retry during a load joins it instead of sending a second request.
    if (own.code) return own.code;
    if (own.flight) return own.flight;
    if (own.error && !retry) throw new Error(own.error);

    own.error = "";
    const epoch = services.epoch();
    const isCurrent = () => entry === own && services.epoch() === epoch;
    // The handlers run after this assignment, even for a quick result, so the final step clears
    // the flight that was set here.
    own.flight = find(own, isCurrent)
      .then((code) => (own.code = code))
      .catch(() => {
        // A failure caused by a change of account isn't remembered, so the next load may ask again
        // without a retry.
        if (isCurrent()) own.error = "رمز الإحالة غير متاح حاليًا.";
        throw new Error("تعذر تحميل رمز الإحالة.");
      })
      .finally(() => (own.flight = null));
    return own.flight;
  }

  return {
    load,
    // Reads memory without starting a load. Another account's scope gives empty texts.
    peek: (scope: string) =>
      entry?.scope === scope ? { code: entry.code, error: entry.error } : { code: "", error: "" },
  };
}

export const referralCodes = createReferralCodeStore({
  storage,
  loadCode: () => API.getOrCreateReferralCode(),
  epoch: getAuthSessionOwnerEpoch,
});
