import { deleteFilesQuietly, newFileName } from "../../../../files/workingFiles";
import { copyFile } from "../../../../platform/files";
import type { AccountScope } from "../../../../services/session/accountScope";
import { aiResultDirectory } from "../../shared/library/aiResultFiles";
import type { PickedImage } from "../../shared/pickedImage";

/** Copies a picked picture into the account's own folder, as Android may delete the picker's file. */
export async function persistReferenceAsset(picture: PickedImage, scope: AccountScope): Promise<PickedImage> {
  const folder = await aiResultDirectory(scope, "video-reference");
  const uri = `${folder}reference_${newFileName(extensionOf(picture.mimeType))}`;
  await copyFile(picture.uri, uri);
  return { ...picture, uri };
}

function extensionOf(mimeType: string): string {
  return ["png", "webp"].find((extension) => mimeType.includes(extension)) ?? "jpg";
}

/** Deletes the account's copies, never the user's own pictures. */
export async function deletePersistedReferenceAssets(
  images: readonly PickedImage[],
  scope: AccountScope,
): Promise<void> {
  const folder = await aiResultDirectory(scope, "video-reference");
  await deleteFilesQuietly(images.map(({ uri }) => uri).filter((uri) => uri.startsWith(folder)));
}
