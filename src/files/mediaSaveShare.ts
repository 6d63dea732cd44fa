/*
 * Saves a media file into a folder that the user picks, or passes it to the share sheet. Both run
 * in the shared dialog queue, so a call may wait behind another dialog, and the abort signal is
 * read only once its turn comes. A cancelled call resolves with `cancelled`, while a real failure
 * rejects.
 */
import { copyFile, fileInfo } from "../platform/files";
import { copyIntoFolder, pickFolder } from "../platform/folderPicker";
import { isSharingAvailable, shareFile } from "../platform/share";
import { mediaExtension, safeMediaName } from "./mediaTypes";
import { inDialogQueue } from "./systemDialogs";
import { createTemporaryFileUri, deleteFileQuietly } from "./workingFiles";

/**
 * `cancelled` covers both an abort and a closed picker; `message` comes only with a successful
 * save.
 */
export interface MediaSaveResult {
  saved: boolean;
  cancelled?: boolean;
  message?: string;
}

export interface MediaShareResult {
  shared: boolean;
  cancelled?: boolean;
}

/** Copies the file under its own name into a folder granted through the folder picker. */
export function copyMediaIntoDirectory(uri: string, folderUri: string): Promise<void> {
  return copyIntoFolder(folderUri, uri);
}

/** Saves the file into a folder that the user picks. */
export function saveMediaToPhone(
  uri: string,
  fileName: string,
  options: { signal?: AbortSignal; onSaving?: () => void } = {},
): Promise<MediaSaveResult> {
  const { signal, onSaving } = options;
  return inDialogQueue(async () => {
    if (signal?.aborted) return { saved: false, cancelled: true };
    onSaving?.();
    const source = await fileInfo(uri);
    // Checked before the picker opens, so that nobody picks a folder for a missing or empty file.
    if (!source.exists || source.size <= 0) throw new Error("الملف غير مكتمل. أعد تحميله قبل الحفظ.");

    const folderUri = await pickFolder();
    // The last look at the signal: an abort during the copying no longer stops the save.
    if (!folderUri || signal?.aborted) return { saved: false, cancelled: true };

    const extension = mediaExtension(fileName, mediaExtension(uri));
    // "My song: 1.wav" becomes "My_song_1.wav" and then "My_song_1", as the extension is passed
    // separately below.
    const stem = safeMediaName(fileName, extension).replace(/\.[^.]+$/, "");
    // The folder copy keeps the name of its source, so the staged file must already bear the final
    // name.
    const stagedUri = await createTemporaryFileUri("ai-exports", stem, extension);
    try {
      await copyFile(uri, stagedUri);
      await copyMediaIntoDirectory(stagedUri, folderUri);
    } finally {
      await deleteFileQuietly(stagedUri);
    }
    return { saved: true, message: "تم حفظ الملف في المجلد الذي اخترته." };
  });
}

/** Hands the file to the share sheet and waits until that is closed. */
export function shareMediaFile(
  uri: string,
  mimeType: string,
  options: { signal?: AbortSignal; onSharing?: () => void } = {},
): Promise<MediaShareResult> {
  const { signal, onSharing } = options;
  return inDialogQueue(async () => {
    if (signal?.aborted) return { shared: false, cancelled: true };
    if (!(await isSharingAvailable())) throw new Error("المشاركة غير متاحة على هذا الجهاز.");
    // The signal may have changed during the availability check.
    if (signal?.aborted) return { shared: false, cancelled: true };
    onSharing?.();
    await shareFile(uri, { mimeType, dialogTitle: "مشاركة الملف" });
    return { shared: true };
  });
}
