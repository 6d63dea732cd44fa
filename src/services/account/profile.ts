import { serialByKey } from "../../lib/serialQueue";
import { isRecord } from "../../lib/values";
import { storage } from "../../platform/storage";
import { getAccountScope, type AccountScope } from "../session/accountScope";
import { getAuthSessionOwnerEpoch } from "../session/secureSession";
import { writeJson } from "../stored";
import type { UserInfo } from "./userInfo";

export { normalizeUserRegion } from "../../lib/regions";

export const PROFILE_IMAGE_STORAGE_PREFIX = "@sarvo_profile_image_";

/** Stored in place of the picture's address once the user removed the picture. */
export const PROFILE_IMAGE_REMOVED = "@removed";

interface BusinessNameEdit {
  scope: AccountScope;
  epoch: number;
  revision: number;
  name: string;
}

let revision = 0;
let lastEdit: BusinessNameEdit | null = null;

/** A user refresh reads this before it asks the server, and hands it to `businessProfileFields`. */
export function getBusinessProfileRevision(): number {
  return revision;
}

/** Remembers a name that the server confirmed, so that a refresh already under way cannot undo it. */
export function recordBusinessProfileEdit(user: UserInfo | null, name: string): void {
  revision += 1;
  lastEdit = { scope: getAccountScope(user), epoch: getAuthSessionOwnerEpoch(), revision, name };
}

type BusinessNames = Pick<UserInfo, "business_name" | "businessName">;

const bothNames = (name: string | null | undefined): BusinessNames => ({
  business_name: name,
  businessName: name,
});

/** The name after a refresh: an edit confirmed since the refresh began, else what the server says. */
export function businessProfileFields(
  current: UserInfo | null,
  server: UserInfo,
  revisionAtStart: number,
): BusinessNames {
  if (
    lastEdit &&
    lastEdit.revision > revisionAtStart &&
    lastEdit.scope === getAccountScope(current) &&
    lastEdit.epoch === getAuthSessionOwnerEpoch()
  ) {
    return bothNames(lastEdit.name);
  }
  // The server sends null for a deleted name, which must not come back from the older record.
  if ("business_name" in server) return bothNames(server.business_name);
  if ("businessName" in server) return bothNames(server.businessName);
  return bothNames(current?.business_name ?? current?.businessName ?? null);
}

function isSameUser(one: UserInfo, other: UserInfo): boolean {
  return (
    Boolean(one.unique_id) &&
    String(one.unique_id) === String(other.unique_id) &&
    Number(one.id) === Number(other.id)
  );
}

export function mergeBusinessProfileEdit<User extends UserInfo | null>(
  user: User,
  edited: UserInfo,
  epoch: number,
): User {
  if (!user || epoch !== getAuthSessionOwnerEpoch() || !isSameUser(user, edited)) return user;
  return { ...user, ...bothNames(edited.business_name) };
}

export function getProfileImageStorageKey(user: UserInfo | null): string {
  return PROFILE_IMAGE_STORAGE_PREFIX + getAccountScope(user);
}

/** The user with the picture that this phone keeps for the account. */
export async function mergeLocalProfileImage(user: UserInfo): Promise<UserInfo> {
  const picture = await storage.getItem(getProfileImageStorageKey(user)).catch(() => null);
  if (!picture) return user;
  return { ...user, profile_image: picture === PROFILE_IMAGE_REMOVED ? null : picture };
}

const DISPLAY_FIELDS = ["business_name", "businessName", "profile_image"] as const;

export type ProfileDisplayPatch = Partial<Pick<UserInfo, (typeof DISPLAY_FIELDS)[number]>>;

/** Writes the patch into the stored record of the same account. `isCurrent` is asked just before the write. */
export function persistProfileDisplayPatch(
  user: UserInfo | null,
  patch: ProfileDisplayPatch,
  storageKey: string,
  isCurrent: () => boolean,
): Promise<void> {
  return serialByKey(storageKey, async () => {
    const json = await storage.getItem(storageKey);
    if (!json || !user || !isCurrent()) return;
    const stored: unknown = JSON.parse(json);
    if (!isRecord(stored) || !isSameUser(user, stored)) return;
    const changes = DISPLAY_FIELDS.filter((field) => field in patch).map((field) => [field, patch[field]]);
    await writeJson(storageKey, { ...stored, ...Object.fromEntries(changes) });
  });
}
