/*
 * Sends the phone's push token to the server when it is due, that is, when forced, when a week has
 * passed, or when the account or device differs from the last record. `setScope` has to name the
 * account first; without a persistent scope, a call resolves to null. The work then reads the
 * session, the record and the token in turn, and gives up as soon as the scope has changed.
 * Success is noted both in storage and in memory.
 */
import type { PushRegistrationOptions, PushRegistrationResult } from "../../frame/AppContext";
import { isFresh } from "../../lib/dates";
import { isRecord } from "../../lib/values";
import { getReadableDeviceName, getStableDeviceIdAsync } from "../../services/account/deviceIdentity";
import { API, CONFIG } from "../../services/api";
import { isDone } from "../../services/replies";
import {
  getAccountScope,
  isPersistentAccountScope,
  type AccountScope,
} from "../../services/session/accountScope";
import { readJson } from "../../services/stored";
import { readPushRecord, writePushRecord } from "./pushRecord";
import { getCurrentPushToken } from "./pushToken";

const RENEWAL_MS = 604_800_000;

type Registration = Promise<PushRegistrationResult | null>;

/** Keeps this phone's push token up to date on the server, for the signed-in account. */
export function createPushRegistration() {
  let currentScope: AccountScope = "";
  // Shared by callers of the same scope; a call for another account replaces it.
  let running: { scope: AccountScope; registration: Registration } | null = null;
  /** Delays the next registration even if the record could not be stored. */
  let last = { scope: "", at: 0 };

  async function register(scope: AccountScope, options: PushRegistrationOptions): Registration {
    const { force = false, requestPermission = false } = options;
    // Asked again after the waits below, since a sign-out or another sign-in can come during each
    // of them.
    const isCurrent = () => currentScope === scope;

    const [accessToken, user] = await Promise.all([API.getToken(), readJson(CONFIG.USER_INFO_KEY)]);
    // The stored session must belong to this scope, or the token would be registered for a
    // different account than the one asked for.
    if (!accessToken || !isRecord(user) || !isCurrent() || getAccountScope(user) !== scope) return null;

    const deviceId = await getStableDeviceIdAsync();
    const now = Date.now();
    const stored = await readPushRecord();
    if (!isCurrent()) return null;
    if (!force) {
      // A token registered for another account or device doesn't count, however recent it is.
      const isOwn = stored.owner === scope && stored.deviceId === deviceId;
      if (stored.token && isOwn && isFresh(stored.syncedAt, RENEWAL_MS, now)) {
        last = { scope, at: stored.syncedAt };
        return null;
      }
      if (last.scope === scope && isFresh(last.at, RENEWAL_MS, now)) return null;
    }

    const pushToken = await getCurrentPushToken({ requestPermission });
    // Nothing is noted in this case, so the next call tries again at once.
    if (!pushToken || !isCurrent()) return null;
    const deviceName = getReadableDeviceName();
    const reply = await API.updatePushToken(pushToken, deviceName, deviceId);
    if (!isCurrent() || !isDone(reply)) return null;

    const syncedAt = Date.now();
    await writePushRecord(pushToken, deviceId, scope, syncedAt);
    // The record just written names its owner, so another account won't take it for its own.
    if (!isCurrent()) return null;
    last = { scope, at: syncedAt };
    return { pushToken, deviceId, deviceName };
  }

  return {
    /** `scope` is empty while nobody is signed in. */
    setScope(scope: AccountScope): void {
      currentScope = scope;
    },

    /** Resolves to the registration that the server accepted, or null. Never rejects. One per account at a time. */
    registerCurrentPushToken(options: PushRegistrationOptions = {}): Registration {
      const scope = currentScope;
      if (!isPersistentAccountScope(scope)) return Promise.resolve(null);
      // A call that joins a running registration gets that one's result; its own options have no
      // effect.
      if (running?.scope === scope) return running.registration;

      const registration = register(scope, options)
        .catch(() => null)
        .finally(() => {
          // By now a reset or another account may have replaced the entry, which must then stay.
          if (running?.registration === registration) running = null;
        });
      running = { scope, registration };
      return registration;
    },

    // Clears the memory only. The stored record remains and can still make the next unforced call
    // return null.
    resetPushRegistration(): void {
      running = null;
      last = { scope: "", at: 0 };
    },
  };
}
