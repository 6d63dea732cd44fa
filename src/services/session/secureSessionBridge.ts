/*
 * Puts typed functions in front of the SarvoSecureSession native module and checks what comes back
 * before other code uses it. The calls go through callModule, which takes the module from a lookup
 * made once and throws a code chosen by the caller when an operation is absent. Replies arrive as
 * unknown: a session state is reduced leniently, with odd fields replaced, while headers, refresh
 * bodies and random text must pass a check or raise an error. Nothing here queues calls, so the
 * order of session writes is up to the caller.
 */
import { toNumber } from "../../lib/numbers";
import { text } from "../../lib/text";
import { asRecord, isRecord } from "../../lib/values";
import type { OwnModules } from "../../platform/native/ownModules";
import { getNativeModule } from "../../platform/nativeModules";

/**
 * The calls of the SarvoSecureSession module, which stores the session's secrets, signs requests and returns secure
 * random bytes. Each call takes one record and returns one.
 */

export interface SessionState {
  /** False only if the state can't be read. */
  available: boolean;
  hasSession: boolean;
  hasRefreshToken: boolean;
  accessToken: string | null;
  storedAt: number;
  storageSchema: number;
  migrated: boolean;
}

export interface SessionTokens {
  accessToken: string;
  sessionSecret: string;
  refreshToken: string;
}

export type AuthMode = "public" | "session" | "auto";
export type HeaderMap = Record<string, string>;

type SecureSessionModule = OwnModules["SarvoSecureSession"];
type Operation = keyof SecureSessionModule;

const REQUIRED_HEADERS = ["X-Signature", "X-Body-Hash", "X-Nonce"];

/**
 * The outer null means "not looked up yet", while { module: null } records a lookup that found
 * nothing. An absent module is therefore searched for only once, too.
 */
let lookedUp: { module: SecureSessionModule | null } | null = null;

function findModule(): SecureSessionModule | null {
  lookedUp ??= { module: lookUpModule() };
  return lookedUp.module;
}

function lookUpModule(): SecureSessionModule | null {
  try {
    return getNativeModule("SarvoSecureSession");
  } catch {
    // A lookup that throws counts as an absent module, so isSecureSessionAvailableAsync can answer
    // false instead of rejecting.
    return null;
  }
}

async function callModule<Name extends Operation>(
  operation: Name,
  codeWhenAbsent: string,
  ...input: Parameters<SecureSessionModule[Name]>
): Promise<unknown> {
  // The cast drops the input types of the single operations, which TypeScript can't match to a
  // generic name here. The signature above still checks what each caller passes.
  const module = findModule() as Record<Operation, (...input: unknown[]) => Promise<unknown>> | null;
  // Tests the operation and not just the module, so a native build without this one operation
  // gives the caller's code instead of a TypeError.
  if (typeof module?.[operation] !== "function") throw new Error(codeWhenAbsent);
  return module[operation](...input);
}

export async function isSecureSessionAvailableAsync(): Promise<boolean> {
  // Absence is an answer here, whereas callModule would throw. If the module's own check rejects,
  // that rejection still reaches the caller.
  if (typeof findModule()?.isAvailableAsync !== "function") return false;
  return Boolean(await callModule("isAvailableAsync", "SECURE_SESSION_NOT_AVAILABLE"));
}

export async function migrateSecureSessionAsync(tokens: SessionTokens): Promise<SessionState> {
  return cleanSessionState(
    await callModule("migrateSessionAsync", "SECURE_SESSION_NOT_AVAILABLE", { ...tokens }),
  );
}

export async function storeSecureAuthSessionAsync(
  tokens: Partial<SessionTokens> & { keepExistingRefresh?: boolean },
): Promise<SessionState> {
  // The fields are listed one by one, so others on the caller's object, such as isRefresh, don't
  // reach the module. A token left out is sent as an empty string.
  const stored = await callModule("storeSessionAsync", "SECURE_SESSION_NOT_AVAILABLE", {
    accessToken: tokens.accessToken ?? "",
    sessionSecret: tokens.sessionSecret ?? "",
    refreshToken: tokens.refreshToken ?? "",
    keepExistingRefresh: tokens.keepExistingRefresh === true,
  });
  return cleanSessionState(stored);
}

export async function getSecureAuthSessionStateAsync(): Promise<SessionState> {
  return cleanSessionState(await callModule("getSessionStateAsync", "SECURE_SESSION_NOT_AVAILABLE"));
}

export async function clearSecureAuthSessionAsync(): Promise<void> {
  await callModule("clearSessionAsync", "SECURE_SESSION_NOT_AVAILABLE");
}

export async function buildSecureRequestHeadersAsync(request: {
  method?: string;
  endpoint: string;
  bodyString?: string;
  clientId: string;
  authMode?: AuthMode;
}): Promise<{ authMode: string; headers: HeaderMap }> {
  const signed = asRecord(
    await callModule("signRequestAsync", "SECURE_SIGNER_NOT_AVAILABLE", {
      method: request.method || "POST",
      endpoint: request.endpoint,
      bodyString: request.bodyString ?? "",
      clientId: request.clientId,
      authMode: request.authMode ?? "auto",
    }),
  );
  return { authMode: text(signed.authMode), headers: cleanHeaders(signed.headers) };
}

export async function buildSecureRefreshRequestAsync(request: {
  method: string;
  endpoint: string;
  clientId: string;
}): Promise<{ bodyString: string; headers: HeaderMap }> {
  const renewal = asRecord(
    await callModule("buildRefreshRequestAsync", "SECURE_SIGNER_NOT_AVAILABLE", { ...request }),
  );
  const bodyString = String(renewal.bodyString ?? "");
  if (!bodyString) throw new Error("SECURE_REFRESH_BODY_MISSING");
  return { bodyString, headers: cleanHeaders(renewal.headers) };
}

export async function generateSecureRandomHexAsync(bytes = 16): Promise<string> {
  const random = asRecord(await callModule("randomHexAsync", "SECURE_RANDOM_NOT_AVAILABLE", { bytes }));
  const hex = text(random.value).toLowerCase();
  // Two hex digits make a byte: the default of 16 bytes gives 32 digits, and the accepted 16 to
  // 128 digits stand for 8 to 64 bytes.
  if (!/^[0-9a-f]{16,128}$/.test(hex)) throw new Error("SECURE_RANDOM_INVALID_RESULT");
  return hex;
}

/**
 * Flags count only when they are literally true, so 1 or "true" becomes false. `available` can be
 * fixed to true because a failed call throws before its result gets here.
 */
export function cleanSessionState(reported: unknown): SessionState {
  const state = asRecord(reported);
  return {
    available: true,
    hasSession: state.hasSession === true,
    hasRefreshToken: state.hasRefreshToken === true,
    accessToken: typeof state.accessToken === "string" ? state.accessToken : null,
    storedAt: toNumber(state.storedAt),
    storageSchema: toNumber(state.storageSchema),
    migrated: state.migrated === true,
  };
}

export function cleanHeaders(given: unknown): HeaderMap {
  if (!isRecord(given)) throw new Error("SECURE_SIGNER_INVALID_HEADERS");
  const entries = Object.entries(given).map(([name, value]) => [text(name), text(value)] as const);
  // Drops empty values before the required names are checked, so "X-Nonce": "" fails as
  // incomplete. The names must match in case as well.
  const headers: HeaderMap = Object.fromEntries(entries.filter(([name, value]) => name && value));
  if (!REQUIRED_HEADERS.every((name) => headers[name])) throw new Error("SECURE_SIGNER_INCOMPLETE_HEADERS");
  return headers;
}
