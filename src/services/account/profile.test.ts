/*
 * Checks how a confirmed business name, a local picture and the stored user record are combined
 * without mixing accounts or sessions. The name tests share the module's last edit and its
 * revision counter, so each takes the revision it needs at its own start. The picture and record
 * tests go through the real storage module and read back what was written.
 */
import { storage } from "../../platform/storage";
import { clearAuthSessionAsync, getAuthSessionOwnerEpoch } from "../session/secureSession";
import {
  businessProfileFields,
  getBusinessProfileRevision,
  getProfileImageStorageKey,
  mergeBusinessProfileEdit,
  mergeLocalProfileImage,
  persistProfileDisplayPatch,
  PROFILE_IMAGE_REMOVED,
  recordBusinessProfileEdit,
} from "./profile";

const USER_KEY = "test.user";
const user = { unique_id: "u1", id: 7, business_name: "القديم", balance: 100 };
/**
 * Both spellings of the field must hold the same name.
 */
const both = (name: string | null) => ({ business_name: name, businessName: name });

test("a confirmed name outlives a refresh that began before it, in the same session only", async () => {
  // Stands for a refresh that started before the edit; the edit's revision is then higher, and its
  // name wins.
  const before = getBusinessProfileRevision();
  recordBusinessProfileEdit(user, "الجديد");
  expect(businessProfileFields(user, user, before)).toEqual(both("الجديد"));
  expect(businessProfileFields(user, user, getBusinessProfileRevision())).toEqual(both("القديم"));
  expect(businessProfileFields({ ...user, unique_id: "u2" }, user, before)).toEqual(both("القديم"));
  // Clearing the session changes the owner epoch, so the remembered edit no longer applies, even
  // to the same user.
  await clearAuthSessionAsync();
  expect(businessProfileFields(user, user, before)).toEqual(both("القديم"));
});

test("a name that the server sends as null is gone; one that it leaves out stays", () => {
  // Read after the first test's edit, which is therefore not newer and can't hide the server's
  // answer.
  const now = getBusinessProfileRevision();
  expect(businessProfileFields(user, { business_name: null, businessName: "x" }, now)).toEqual(both(null));
  expect(businessProfileFields(user, {}, now)).toEqual(both("القديم"));
});

test("an edited name is merged into the same account of the same session only", () => {
  // The id is text here and a number in `user`; they are compared as numbers and still match.
  const edited = { unique_id: "u1", id: "7", business_name: "الجديد" };
  const epoch = getAuthSessionOwnerEpoch();
  expect(mergeBusinessProfileEdit(user, edited, epoch)).toEqual({ ...user, ...both("الجديد") });
  expect(mergeBusinessProfileEdit(user, { ...edited, id: 8 }, epoch)).toBe(user);
  expect(mergeBusinessProfileEdit(user, edited, epoch - 1)).toBe(user);
});

test("the picture on the phone replaces the server's", async () => {
  const withPicture = { ...user, profile_image: "https://cdn.example/a.png" };
  // With nothing stored, the very same object comes back.
  expect(await mergeLocalProfileImage(withPicture)).toBe(withPicture);
  await storage.setItem(getProfileImageStorageKey(user), "file:///documents/me.jpg");
  expect((await mergeLocalProfileImage(withPicture)).profile_image).toBe("file:///documents/me.jpg");
  // A marker is stored because an absent key would let the server's picture show again.
  await storage.setItem(getProfileImageStorageKey(user), PROFILE_IMAGE_REMOVED);
  expect((await mergeLocalProfileImage(withPicture)).profile_image).toBeNull();
});

test("a display patch changes only display fields of the same account's stored record", async () => {
  const stored = { ...user, profile_image: "a" };
  const readBack = async () => JSON.parse((await storage.getItem(USER_KEY)) ?? "null") as unknown;
  await storage.setItem(USER_KEY, JSON.stringify(stored));
  // `balance` is no display field, so the stored 100 must survive the patch.
  const patch = { profile_image: null, balance: 0 };

  // Two refusals, another account and a caller that is no longer current; neither may touch the
  // record.
  await persistProfileDisplayPatch({ ...user, unique_id: "u2" }, patch, USER_KEY, () => true);
  await persistProfileDisplayPatch(user, patch, USER_KEY, () => false);
  expect(await readBack()).toEqual(stored);

  await persistProfileDisplayPatch(user, patch, USER_KEY, () => true);
  expect(await readBack()).toEqual({ ...stored, profile_image: null });
});
