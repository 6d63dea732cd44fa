import { asRecord, parseJson } from "../../../lib/values";
import type { storage } from "../../../platform/storage";
import type { AccountScope } from "../../../services/session/accountScope";

/** Names a purchase whose outcome is open. It is stored, so that the status can be checked after a restart. */
export interface MusicPointsReference {
  v: 1;
  id: string;
  statusToken: string;
}

export type ReferenceStorage = Pick<typeof storage, "getItem" | "setItem" | "removeItem">;

const STATUS_TOKEN_LIMIT = 4096;

/** Checks the format of the server's tokens. A purchase isn't confirmed if its token couldn't be read back later. */
export const isStatusToken = (value: unknown): value is string =>
  typeof value === "string" && /^[a-z]{3}_/.test(value) && value.length < STATUS_TOKEN_LIMIT;

export const pointsStorageKey = (scope: AccountScope) => `@sv_music_points_status_v1:${scope}`;

/** Returns null for a text that `keepPurchase` hasn't written. */
export function storedPointsReference(json: string): MusicPointsReference | null {
  const { v, id, statusToken } = asRecord(parseJson(json));
  const isNamed = typeof id === "string" && /^[\da-f-]{36}$/i.test(id);
  return v === 1 && isNamed && isStatusToken(statusToken) ? { v, id, statusToken } : null;
}

/** By account. In memory, so that a purchase is known even before it is stored. */
const openPurchases = new Map<AccountScope, MusicPointsReference>();

export const openPurchaseOf = (scope: AccountScope) => openPurchases.get(scope) ?? null;

/** Throws if a stored purchase can't be read, because a new one could be paid a second time. */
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
