/*
 * Sets or removes the account's picture without sending it to the server. A picked file is copied
 * into the app's folder, then its address is stored, put into the user in memory and written to
 * the saved profile. Each step has a check that the account is still the same one, and whichever
 * file is no longer needed is deleted last.
 */
import type { AppContextValue } from "../../../frame/AppContext";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { showAlert } from "../../../platform/alert";
import { deleteFile } from "../../../platform/files";
import { pickImages } from "../../../platform/pickers";
import { storage } from "../../../platform/storage";
import {
  PROFILE_IMAGE_REMOVED,
  getProfileImageStorageKey,
  persistProfileDisplayPatch,
} from "../../../services/account/profile";
import type { UserInfo } from "../../../services/account/userInfo";
import { CONFIG } from "../../../services/api";
import { deleteProfileImage, keepProfileImage } from "./profileImageFile";

/** The account's picture, which stays on this phone. */
export function useProfileImage(user: UserInfo | null, setUserInfo: AppContextValue["setUserInfo"]) {
  const captureCurrent = useOwnerCapture();
  const [busy, runAlone] = useOneAtATime();

  /** Returns false, and changes nothing, if the account has signed out meanwhile. */
  const apply = async (owner: UserInfo, address: string | null, isCurrent: () => boolean) => {
    if (!isCurrent()) return false;
    // A removal is stored as a marker of its own and not as a missing value, so the two can be
    // told apart.
    await storage.setItem(getProfileImageStorageKey(owner), address ?? PROFILE_IMAGE_REMOVED);
    // The address is already stored by now, so this returns true although the rest is skipped.
    // With false, pickImage would delete the file that the stored address points to.
    if (!isCurrent()) return true;
    // The account is compared again inside the update, because the user in memory may have been
    // replaced.
    setUserInfo((previous) =>
      previous?.unique_id === owner.unique_id ? { ...previous, profile_image: address } : previous,
    );
    const patch = { profile_image: address };
    // A failure here is ignored, since the address has been stored under its own key.
    await persistProfileDisplayPatch(owner, patch, CONFIG.USER_INFO_KEY, isCurrent).catch(() => undefined);
    return true;
  };

  const pickImage = async () => {
    if (!user?.unique_id) return;
    const isCurrent = captureCurrent();
    const pick = async () => {
      const [picked] = await pickImages({ limit: 1, quality: 0.55, squareCrop: true });
      // Nothing was picked, or the account changed while the picker was open.
      if (!picked || !isCurrent()) return;
      // The picked file is deleted whether the copy succeeds or fails. Waiting for the copy first
      // is essential, as it reads that file.
      const kept = await keepProfileImage(user, picked.uri).finally(() =>
        deleteFile(picked.uri).catch(() => undefined),
      );
      // If storing fails, nothing refers to the new copy, so it is deleted before the error goes
      // on to the alert.
      const isApplied = await apply(user, kept, isCurrent).catch(async (error) => {
        await deleteProfileImage(kept);
        throw error;
      });
      // After a success the old picture goes, otherwise the unused copy. An old address that is
      // null or outside the app's folder is ignored by deleteProfileImage.
      await deleteProfileImage(isApplied ? user.profile_image : kept);
    };
    const onFailure = () => {
      if (isCurrent()) showAlert("تعذر الحفظ", "تعذر حفظ الصورة الشخصية. حاول مجددًا.");
    };
    await runAlone(() => pick().catch(onFailure));
  };

  const clearImage = () => {
    if (busy || !user?.unique_id || !user.profile_image) return;
    // Captured before the question is shown, so a confirmation given after a change of account
    // removes nothing.
    const isCurrent = captureCurrent();
    const remove = async () => {
      // The file is deleted after the removal is stored, so a failed write doesn't leave the
      // account pointing to a deleted picture.
      if (await apply(user, null, isCurrent)) await deleteProfileImage(user.profile_image);
    };
    const onFailure = () => {
      if (isCurrent()) showAlert("تعذر الحذف", "تعذر حذف الصورة الشخصية.");
    };
    showAlert("حذف الصورة", "هل تريد حذف الصورة الشخصية؟", [
      { text: "إلغاء", style: "cancel" },
      { text: "حذف", style: "destructive", onPress: () => void runAlone(() => remove().catch(onFailure)) },
    ]);
  };

  return { busy, pickImage, clearImage };
}
