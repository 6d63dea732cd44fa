import { retainLocalFile } from "../../../files/filesInUse";
import { extensionForMime, mediaExtension } from "../../../files/mediaTypes";
import { publicMediaError } from "../../../files/publicMediaError";
import { createSourceFileUri, deleteFileQuietly } from "../../../files/workingFiles";
import { sleep } from "../../../lib/sleep";
import { createAudioPlayer } from "../../../platform/audio";
import { copyFile, fileInfo } from "../../../platform/files";
import { pickedFilesFolder } from "../../../platform/pickers";
import { MusicError } from "../replies/musicError";
import type { PickedAudio } from "../replies/readReply";

/** The studio's own copy, because the picked file can be deleted at any time. */
export interface WorkingCopy {
  audio: PickedAudio;
  /** Deletes it, unless something else still needs it. */
  release: () => Promise<void>;
}

const MEASURING_MS = 10_000;
const LOOK_EVERY_MS = 100;

const sourceUnavailable = () =>
  new MusicError(
    "لم يعد الملف الصوتي متاحًا. اختره من الهاتف مجددًا؛ كلماتك وإعداداتك محفوظة.",
    "MUSIC_SOURCE_UNAVAILABLE",
  );

/** Returns the file's size. Throws if it was deleted or changed since it was picked. */
export async function assertLocalAudioAvailable({
  uri,
  fileSize,
}: Pick<PickedAudio, "uri" | "fileSize">): Promise<number> {
  const file = await fileInfo(uri).catch(() => null);
  const isWhole = file?.exists && !file.isFolder && Number.isInteger(file.size) && file.size > 0;
  if (!isWhole || (fileSize > 0 && file.size !== fileSize)) throw sourceUnavailable();
  return file.size;
}

/** `limit` in bytes. */
export async function stageAudioSource(picked: PickedAudio, limit: number): Promise<WorkingCopy> {
  const fileSize = await assertLocalAudioAvailable(picked);
  if (fileSize > limit) throw new Error("حجم الملف الصوتي يتجاوز الحد المسموح.");
  const extension = mediaExtension(picked.fileName, extensionForMime(picked.mimeType, "mp3"));
  const uri = await createSourceFileUri(extension);
  const release = retainLocalFile(uri, async () => {
    await deleteFileQuietly(uri);
  });
  try {
    await copyFile(picked.uri, uri);
    const audio = { ...picked, uri, fileSize };
    await assertLocalAudioAvailable(audio);
    return { audio, release };
  } catch (error) {
    await release();
    throw new Error(
      publicMediaError(error, "تعذر تجهيز نسخة عمل للملف. تحقق من المساحة المتاحة واختر الملف مجددًا."),
    );
  }
}

/** Returns the length in seconds, as measured by the phone's player. */
export async function inspectLocalAudio(uri: string, timeoutMs = MEASURING_MS): Promise<number> {
  const player = createAudioPlayer();
  try {
    await player.replace(uri);
    const lastLook = Date.now() + timeoutMs;
    while (!player.snapshot().isLoaded && !player.snapshot().error && Date.now() < lastLook) {
      await sleep(LOOK_EVERY_MS);
    }
    const { isLoaded, duration } = player.snapshot();
    if (isLoaded && Number.isFinite(duration) && duration > 0) return duration;
  } catch {
    // The player couldn't open the file.
  } finally {
    player.release();
  }
  throw new Error("تعذر قراءة الملف الصوتي أو أن الملف غير صالح.");
}

/** Deletes the picker's copy. A file in any other folder belongs to the user. */
export async function releasePickerAudioCopy({ uri }: Pick<PickedAudio, "uri">): Promise<void> {
  const name =
    pickedFilesFolder && uri.startsWith(pickedFilesFolder) ? uri.slice(pickedFilesFolder.length) : "";
  if (name && !/(^|\/)\.|\\/.test(name)) await deleteFileQuietly(uri);
}
