import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";
import { text } from "../../lib/text";
import { isRecord } from "../../lib/values";
import { randomBytes } from "../randomBytes";
import { readSecret, removeSecret, writeSecret } from "../secureStore";
import { signedHeaders } from "./requestSignature";

interface Tokens {
  accessToken: string;
  sessionSecret: string;
  refreshToken: string;
}

interface StoredSession extends Tokens {
  /** Epoch ms. */
  storedAt: number;
}

interface RequestToSign {
  method: string;
  endpoint: string;
  clientId: string;
  bodyString?: string;
  authMode?: "public" | "session" | "auto";
}

const STORAGE_SCHEMA = 2;
// All three tokens are in one record, so that a failed write can't leave half a session behind.
const STORE_KEY = "sarvo.session";

async function readSession(): Promise<StoredSession | null> {
  const json = await readSecret(STORE_KEY);
  if (!json) return null;
  const stored: unknown = JSON.parse(json);
  if (!isRecord(stored)) throw new Error("SECURE_SESSION_UNREADABLE");
  return {
    accessToken: text(stored.accessToken),
    sessionSecret: text(stored.sessionSecret),
    refreshToken: text(stored.refreshToken),
    storedAt: Number(stored.storedAt),
  };
}

async function writeSession(tokens: Tokens): Promise<StoredSession> {
  if (!tokens.accessToken || !tokens.sessionSecret) throw new Error("SECURE_SESSION_INCOMPLETE");
  const session = { ...tokens, storedAt: Date.now() };
  await writeSecret(STORE_KEY, JSON.stringify(session));
  return session;
}

function stateOf(session: StoredSession | null, migrated = false) {
  return {
    hasSession: session !== null,
    hasRefreshToken: Boolean(session?.refreshToken),
    accessToken: session?.accessToken ?? null,
    storedAt: session?.storedAt ?? 0,
    storageSchema: STORAGE_SCHEMA,
    migrated,
  };
}

/**
 * The idempotency key of a renewal. It is derived from the tokens, so it stays the same until the reply is stored, even
 * if the app is closed meanwhile. After a lost reply, the server recognises the repeated request and sends the same
 * reply again.
 */
const renewalId = ({ accessToken, refreshToken }: Tokens) =>
  bytesToHex(sha256(utf8ToBytes(`${accessToken}\n${refreshToken}`))).slice(0, 32);

const randomHex = (bytes: number) => bytesToHex(randomBytes(bytes));

/** Keeps the sign-in's secrets in the phone's encrypted store and signs the requests with them. */
export const SarvoSecureSession = {
  async isAvailableAsync() {
    return true;
  },

  /** Takes over the tokens of older builds, unless a newer session is stored already. */
  async migrateSessionAsync({ accessToken, sessionSecret, refreshToken }: Tokens) {
    const stored = await readSession();
    if (stored || !accessToken || !sessionSecret) return stateOf(stored);
    return stateOf(await writeSession({ accessToken, sessionSecret, refreshToken }), true);
  },

  async storeSessionAsync({ keepExistingRefresh, ...tokens }: Tokens & { keepExistingRefresh?: boolean }) {
    const keptRefresh =
      keepExistingRefresh && !tokens.refreshToken ? (await readSession())?.refreshToken : "";
    const { accessToken, sessionSecret, refreshToken } = tokens;
    return stateOf(
      await writeSession({ accessToken, sessionSecret, refreshToken: refreshToken || keptRefresh || "" }),
    );
  },

  async getSessionStateAsync() {
    return stateOf(await readSession());
  },

  async clearSessionAsync() {
    await removeSecret(STORE_KEY);
  },

  async signRequestAsync({ method, endpoint, bodyString = "", clientId, authMode = "auto" }: RequestToSign) {
    const stored = authMode === "public" ? null : await readSession();
    if (authMode === "session" && !stored) throw new Error("SECURE_SESSION_MISSING");
    return {
      authMode: stored ? "session" : "public",
      headers: signedHeaders({
        method: method || "POST",
        path: endpoint,
        body: bodyString,
        clientId,
        time: Date.now(),
        nonce: randomHex(16),
        session: stored ? { accessToken: stored.accessToken, secret: stored.sessionSecret } : undefined,
      }),
    };
  },

  async buildRefreshRequestAsync({ method, endpoint, clientId }: RequestToSign) {
    const session = await readSession();
    if (!session?.refreshToken) throw new Error("SECURE_REFRESH_TOKEN_MISSING");
    const bodyString = JSON.stringify({
      client_trx_id: renewalId(session),
      refresh_token: session.refreshToken,
    });
    const { headers } = await SarvoSecureSession.signRequestAsync({
      method,
      endpoint,
      bodyString,
      clientId,
      authMode: "public",
    });
    return { bodyString, headers };
  },

  async randomHexAsync({ bytes }: { bytes: number }) {
    return { value: randomHex(bytes) };
  },
};
