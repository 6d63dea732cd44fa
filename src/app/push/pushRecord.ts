/*
 * Stores which push token was last registered, for which device and account, and when. Reading and
 * writing both swallow storage errors, since the record serves only to spare requests: without it,
 * the phone counts as not registered yet.
 */
import { storage } from "../../platform/storage";
import { CONFIG } from "../../services/requests/config";
import type { AccountScope } from "../../services/session/accountScope";

const DEVICE_ID_KEY = "@sarvo_auth_push_token_device_id_v1";
const SYNCED_AT_KEY = "@sarvo_auth_push_token_synced_at_v1";
const OWNER_KEY = "@sarvo_auth_push_token_owner_v1";

/** The last registration that the server accepted. */
interface PushRecord {
  token: string | null;
  deviceId: string | null;
  owner: AccountScope | null;
  /** Epoch milliseconds. */
  syncedAt: number;
}

export async function readPushRecord(): Promise<PushRecord> {
  const keys = [CONFIG.AUTH_PUSH_TOKEN_KEY, DEVICE_ID_KEY, OWNER_KEY, SYNCED_AT_KEY];
  // A failed read gives an empty map, and so null fields and a time of 0.
  const stored = new Map(await storage.multiGet(keys).catch(() => []));
  // The time is stored as text. Text that isn't a number, such as "abc", gives NaN and then 0,
  // which is long out of date.
  return {
    token: stored.get(CONFIG.AUTH_PUSH_TOKEN_KEY) ?? null,
    deviceId: stored.get(DEVICE_ID_KEY) ?? null,
    owner: stored.get(OWNER_KEY) ?? null,
    syncedAt: Number(stored.get(SYNCED_AT_KEY) ?? 0) || 0,
  };
}

/** If the record can't be stored, the phone is only registered once more. */
export async function writePushRecord(
  token: string,
  deviceId: string,
  owner: AccountScope,
  syncedAt: number,
) {
  const pairs = [
    [CONFIG.AUTH_PUSH_TOKEN_KEY, token],
    [DEVICE_ID_KEY, deviceId],
    [SYNCED_AT_KEY, String(syncedAt)],
    [OWNER_KEY, owner],
  ] as const;
  await storage.multiSet(pairs).catch(() => undefined);
}
