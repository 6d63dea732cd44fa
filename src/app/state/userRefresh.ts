/*
 * Combines a freshly loaded user with the one already held, and tells whether two user objects
 * belong to the same account.
 */
import { firstNonEmpty, firstPresent } from "../../lib/values";
import type { UserInfo } from "../../services/account/userInfo";
import { normalizeUserRegion } from "../../services/account/profile";

/** Fields that keep their value if the server's value is empty. */
const KEPT_WHEN_EMPTY = ["status", "unique_id", "id", "name", "phone", "commission_type"] as const;

/** Fields that take the server's value whenever it sends one, even null. */
const DECIDED_BY_SERVER = ["balance", "commission_value"] as const;

type DisplayNames = Pick<UserInfo, "business_name" | "businessName">;

export function mergeServerUser(held: UserInfo, server: UserInfo, names: DisplayNames): UserInfo {
  // Starts from a copy, so `held` is not changed and fields outside the lists below survive.
  const merged: UserInfo = { ...held, ...names };
  const fields = merged as Record<string, unknown>;
  for (const field of KEPT_WHEN_EMPTY) fields[field] = server[field] || held[field];
  // Tests for presence, not truth: a sent balance of 0 or null replaces a held 50, while a missing
  // one leaves 50.
  for (const field of DECIDED_BY_SERVER) fields[field] = field in server ? server[field] : held[field];
  merged.country = String(firstNonEmpty(server.country, held.country) ?? "ye");
  merged.region = normalizeUserRegion(firstPresent(server.region, held.region));
  return merged;
}

export function isSameAccount(one: UserInfo | null, other: UserInfo | null): boolean {
  // Two users without an id are not the same account. Ids are compared as text, so 7 equals "7".
  return Boolean(one?.unique_id) && String(one?.unique_id) === String(other?.unique_id);
}
