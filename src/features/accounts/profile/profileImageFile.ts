import { copyFile, deleteFile, documentsFolder, makeFolder } from "../../../platform/files";
import type { UserInfo } from "../../../services/account/userInfo";

const PROFILE_IMAGES_FOLDER = `${documentsFolder}profile-images/`;

/** Copies a picked picture into the app's own folder. The file name contains the account's id. */
export async function keepProfileImage(user: UserInfo, pickedUri: string): Promise<string> {
  if (!documentsFolder) throw new Error("This phone has no documents folder.");
  const owner = String(user.unique_id ?? "").replace(/[^A-Za-z0-9_-]/g, "");
  const uri = `${PROFILE_IMAGES_FOLDER}profile_${owner}_${Date.now()}.${imageExtension(pickedUri)}`;
  await makeFolder(PROFILE_IMAGES_FOLDER);
  try {
    await copyFile(pickedUri, uri);
  } catch (error) {
    await deleteProfileImage(uri);
    throw error;
  }
  return uri;
}

/** Deletes the picture, but only from the app's own folder. */
export async function deleteProfileImage(uri: unknown): Promise<void> {
  if (documentsFolder && typeof uri === "string" && uri.startsWith(PROFILE_IMAGES_FOLDER)) {
    await deleteFile(uri).catch(() => undefined);
  }
}

function imageExtension(uri: string): string {
  return /\.(jpg|jpeg|png|webp|heic)(?=$|\?)/i.exec(uri)?.[1] ?? "jpg";
}
