import { writeText } from "../platform/files";
import { isSharingAvailable, shareFile } from "../platform/share";
import { inDialogQueue } from "./systemDialogs";
import { createTemporaryFileUri } from "./workingFiles";

interface TextFile {
  /** The folder of working files. */
  category: string;
  name: string;
  extension: string;
  mimeType: string;
  dialogTitle: string;
  /** Called when the dialog can open, maybe after another one was closed. If it returns false, nothing is shared. */
  isWanted?: () => boolean;
}

/**
 * Offers a text to other apps as a file. Returns false if the phone can't share files. The other app may read the file
 * later, so it stays until the storage maintenance deletes it.
 */
export async function shareTextFile(content: string, file: TextFile): Promise<boolean> {
  if (!(await isSharingAvailable())) return false;
  const uri = await createTemporaryFileUri(file.category, file.name, file.extension);
  await writeText(uri, content);
  const { mimeType, dialogTitle, isWanted = () => true } = file;
  await inDialogQueue(async () => {
    if (isWanted()) await shareFile(uri, { mimeType, dialogTitle });
  });
  return true;
}
