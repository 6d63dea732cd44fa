import { asRecord, parseJson } from "../../../lib/values";
import type { storage } from "../../../platform/storage";
import type { AccountScope } from "../../../services/session/accountScope";

/** A confirmed purchase whose outcome is open: with it the server can be asked, also after the app was closed. */
export interface MusicPointsReference {
  v: 1;
  id: string;
  statusToken: string;
}

export type ReferenceStorage = Pick<typeof storage, "getItem" | "setItem" | "removeItem">;

const STATUS_TOKEN_LIMIT = 4096;

/** What the server's tokens look like. Nothing is confirmed whose token could not be read back. */
export const isStatusToken = (value: unknown): value is string =>
  typeof value === "string" && /^[a-z]{3}_/.test(value) && value.length < STATUS_TOKEN_LIMIT;

export const pointsStorageKey = (scope: AccountScope) => `@sv_music_points_status_v1:${scope}`;

/** Null for any text that `keepPurchase` has not written. */
export function storedPointsReference(json: string): MusicPointsReference | null {
  const { v, id, statusToken } = asRecord(parseJson(json));
  const isNamed = typeof id === "string" && /^[\da-f-]{36}$/i.test(id);
  return v === 1 && isNamed && isStatusToken(statusToken) ? { v, id, statusToken } : null;
}

/** By account, for whoever asks before the storage was written. */
const openPurchases = new Map<AccountScope, MusicPointsReference>();

export const openPurchaseOf = (scope: AccountScope) => openPurchases.get(scope) ?? null;

/** Fails when there may be one that cannot be read: another purchase could then be the same one again. */
export async function findOpenPurchase(
  storage: ReferenceStorage,
  scope: AccountScope,
): Promise<MusicPointsReference | null> {
  const held = openPurchases.get(scope);
  if (held) return held;
  const json = await storage.getItem(pointsStorageKey(scope));
  if (!json) return null;
  const stored = storedPointsReference(json);
  if (!stored) throw new Error("تعذّر قراءة مرجع الشراء المحفوظ. تواصل مع الدعم.");
  openPurchases.set(scope, stored);
  return stored;
}

export async function keepPurchase(
  storage: ReferenceStorage,
  scope: AccountScope,
  reference: MusicPointsReference,
): Promise<void> {
  openPurchases.set(scope, reference);
  try {
    await storage.setItem(pointsStorageKey(scope), JSON.stringify(reference));
  } catch {
    openPurchases.delete(scope);
    throw new Error("تعذّر حفظ مرجع الشراء. لم يُرسل الطلب.");
  }
}

export async function forgetPurchase(storage: ReferenceStorage, scope: AccountScope): Promise<void> {
  await storage.removeItem(pointsStorageKey(scope));
  openPurchases.delete(scope);
}
