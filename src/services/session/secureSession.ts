import { createSerialQueue } from "../../lib/serialQueue";
import { createSingleFlight } from "../../lib/singleFlight";
import { firstText, text } from "../../lib/text";
import { storage } from "../../platform/storage";
import { httpStatusOf, type ReplyEnvelope } from "../replies";
import {
  clearSecureAuthSessionAsync,
  getSecureAuthSessionStateAsync,
  isSecureSessionAvailableAsync,
  migrateSecureSessionAsync,
  storeSecureAuthSessionAsync,
  type SessionState,
  type SessionTokens,
} from "./secureSessionBridge";

export type { SessionState } from "./secureSessionBridge";

/** Where older builds kept the access token, the session secret and the refresh token. */
export const LEGACY_SESSION_KEYS = [
  "@sarvo_jwt_token",
  "@sarvo_session_secret",
  "@sarvo_refresh_token",
] as const;
const MIGRATED_KEY = "@sarvo_secure_session_migrated_v2";

const NO_TOKENS: SessionTokens = { accessToken: "", sessionSecret: "", refreshToken: "" };

const CLEARED_STATE: SessionState = {
  available: true,
  hasSession: false,
  hasRefreshToken: false,
  accessToken: null,
  storedAt: 0,
  storageSchema: 2,
  migrated: false,
};

// Both are raised when a write is called, not when it runs, so that the latest call always wins.
let sessionEpoch = 0;
let ownerEpoch = 0;

let lastState: SessionState | null = null;
let areLegacyTokensGone = false;
const inTurn = createSerialQueue();
const singleFlight = createSingleFlight();

/** Increases with every sign-in, sign-out and token renewal. */
export function getAuthSessionEpoch(): number {
  return sessionEpoch;
}

/** Increases with every sign-in and sign-out, but not with a token renewal. */
export function getAuthSessionOwnerEpoch(): number {
  return ownerEpoch;
}

/** Moves the tokens of older builds into the secure store once, and returns the first state of the run. */
export async function initializeSecureSessionAsync(): Promise<SessionState> {
  return lastState ?? singleFlight("initialise", () => inTurn(initialise));
}

export { initializeSecureSessionAsync as migrateLegacySessionAsync };

async function initialise(): Promise<SessionState> {
  if (lastState) return lastState;
  await requireSecureSession();

  const legacyTokens = await readLegacyTokens();
  const state = await migrateSecureSessionAsync(legacyTokens ?? NO_TOKENS);
  if (legacyTokens) {
    await forgetLegacyTokens();
  } else if (!state.hasSession) {
    // The tokens that couldn't be read may be a valid session, so this must not count as "signed out".
    throw new Error("LEGACY_SESSION_UNREADABLE");
  }
  lastState = state;
  return state;
}

/** Asks the module at every call. Rejects if the state can't be read. */
export async function getAuthSessionStateAsync(): Promise<SessionState> {
  await initializeSecureSessionAsync();
  const state = await getSecureAuthSessionStateAsync();
  lastState = state;
  return state;
}

export async function hasCompleteAuthSessionAsync(): Promise<boolean> {
  return (await getAuthSessionStateAsync()).hasSession;
}

export async function getAccessTokenAsync(): Promise<string | null> {
  return (await getAuthSessionStateAsync()).accessToken;
}

export interface SessionToStore extends Partial<SessionTokens> {
  /** Keeps the stored refresh token when none is given. */
  keepExistingRefresh?: boolean;
  /** A renewal of the tokens: the owner stays the same. */
  isRefresh?: boolean;
}

/** `sessionEpoch` belongs to this write. If it is no longer the current one, a later write has replaced the session. */
export type SessionStoreResult =
  | (SessionState & { sessionEpoch: number; sessionChanged?: undefined })
  | { sessionEpoch: number; sessionChanged: true };

export function storeAuthSessionAsync(session: SessionToStore): Promise<SessionStoreResult> {
  if (!session.isRefresh) ownerEpoch += 1;
  const epoch = ++sessionEpoch;

  return inTurn(async () => {
    const overtaken = { sessionEpoch: epoch, sessionChanged: true } as const;
    if (epoch !== sessionEpoch) return overtaken;
    await requireSecureSession();
    if (epoch !== sessionEpoch) return overtaken;

    const state = await storeSecureAuthSessionAsync(session);
    if (epoch === sessionEpoch) lastState = state;
    await forgetLegacyTokens();
    return { ...state, sessionEpoch: epoch };
  });
}

/** Never rejects for a failure of the module. */
export function clearAuthSessionAsync(): Promise<void> {
  ownerEpoch += 1;
  const epoch = ++sessionEpoch;

  return inTurn(async () => {
    if (epoch !== sessionEpoch) return;
    await clearSecureAuthSessionAsync().catch(() => undefined);
    areLegacyTokensGone = false;
    await storage.multiRemove([...LEGACY_SESSION_KEYS, MIGRATED_KEY]).catch(() => undefined);
    lastState = CLEARED_STATE;
  });
}

/** Resolves once the last sign-in, sign-out or renewal has changed the stored tokens. */
export const untilSessionStored = (): Promise<void> => inTurn(async () => undefined);

async function requireSecureSession(): Promise<void> {
  if (!(await isSecureSessionAvailableAsync())) throw new Error("SECURE_SESSION_NOT_AVAILABLE");
}

/** Null if a token can't be read. Then the stored tokens must not be deleted. */
async function readLegacyTokens(): Promise<SessionTokens | null> {
  const marker = await storage.getItem(MIGRATED_KEY).catch(() => null);
  areLegacyTokensGone = Boolean(marker);
  if (areLegacyTokensGone) return NO_TOKENS;
  const read = async (key: string) => (await storage.getItem(key)) ?? "";
  try {
    const [accessToken, sessionSecret, refreshToken] = await Promise.all([
      read(LEGACY_SESSION_KEYS[0]),
      read(LEGACY_SESSION_KEYS[1]),
      read(LEGACY_SESSION_KEYS[2]),
    ]);
    return { accessToken, sessionSecret, refreshToken };
  } catch {
    return null;
  }
}

/** Once. If it fails, the next start or renewal tries again. */
async function forgetLegacyTokens(): Promise<void> {
  if (areLegacyTokensGone) return;
  try {
    await storage.multiRemove(LEGACY_SESSION_KEYS);
    await storage.setItem(MIGRATED_KEY, "1");
    areLegacyTokensGone = true;
  } catch {
    // The session itself is stored already.
  }
}

/** The tokens in the reply to a sign-in or a renewal; a missing one is empty. */
export function tokensOf(reply: ReplyEnvelope): SessionTokens {
  return {
    accessToken: firstText(reply.token, reply.access_token),
    sessionSecret: text(reply.session_secret),
    refreshToken: text(reply.refresh_token),
  };
}

/** True if the server has rejected the session for good. The app signs the user out after such a reply. */
export function isDefinitiveSessionRejection(reply: ReplyEnvelope | null | undefined): boolean {
  if (!reply || Number(reply.RC) !== 24) return false;
  if (reply.network_error || reply.retryable || reply.session_changed) return false;
  return [401, 403].includes(httpStatusOf(reply));
}

/** The reply to a call whose session couldn't be confirmed. Nothing was decided, so the call can be made again. */
export function deferredSessionResponse(extra: ReplyEnvelope = {}): ReplyEnvelope {
  return {
    success: false,
    retryable: true,
    error: "تعذر التحقق من الجلسة الآن. تحقق من الاتصال ثم أعد المحاولة.",
    ...extra,
  };
}
