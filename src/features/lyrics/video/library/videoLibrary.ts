import { createSerialQueue } from "../../../../lib/serialQueue";
import { asRecord, parseJson } from "../../../../lib/values";
import { copyFile, documentsFolder, fileInfo, listFolder, makeFolder } from "../../../../platform/files";
import { storage } from "../../../../platform/storage";
import { deleteFileQuietly, deleteFilesQuietly } from "../../../../files/workingFiles";
import type { AccountScope } from "../../../../services/session/accountScope";

/** A finished video that stays on the phone. */
export interface SavedLyricVideo {
  id: string;
  uri: string;
  /** The account that made it. */
  scope: AccountScope;
  title: string;
  bytes: number;
  /** Epoch ms. */
  createdAt: number;
}

const INDEX_KEY = "@sarvo_lyric_videos_v1";
const FOLDER = documentsFolder && `${documentsFolder}sarvo-lyric-videos/`;
/** For all accounts together. */
const MAX_VIDEOS = 5;
const MAX_TITLE_LENGTH = 60;
/** A video is always larger than this. */
const NO_VIDEO_BYTES = 4096;
const ID = /^[A-Za-z0-9_-]{8,64}$/;

const inOrder = createSerialQueue();
const fileOf = (id: string) => `${FOLDER}${id}.mp4`;

/** The account's videos, the newest first. Rejects if the phone's storage fails. A damaged list counts as empty. */
export function listLyricVideos(scope: AccountScope): Promise<SavedLyricVideo[]> {
  return inOrder(async () => {
    const videos = FOLDER ? await reconcile(await readIndex()) : [];
    return videos.filter((video) => video.scope === scope);
  });
}

/** Copies a finished video into the library. If that is full, the oldest one is deleted. */
export function retainLyricVideo(video: {
  uri: string;
  title: string;
  scope: AccountScope;
}): Promise<SavedLyricVideo> {
  return inOrder(async () => {
    const { uri, title, scope } = video;
    if (!FOLDER || !uri.startsWith("file://") || !scope) throw new Error("LYRIC_LOCAL_STORAGE_UNAVAILABLE");
    const bytes = await videoSize(uri);
    if (!bytes) throw new Error("LYRIC_EXPORT_MISSING");
    await makeFolder(FOLDER);
    const kept = await reconcile(await readIndex());

    const createdAt = Date.now();
    const id = `${createdAt.toString(36)}_${Math.random().toString(36).slice(2, 12)}`;
    const entry = {
      id,
      uri: fileOf(id),
      scope,
      title: (title || "فيديو كلمات").slice(0, MAX_TITLE_LENGTH),
      bytes,
      createdAt,
    };
    try {
      await copyFile(uri, entry.uri);
      if ((await videoSize(entry.uri)) !== bytes) throw new Error("LYRIC_EXPORT_INCOMPLETE");
      await writeIndex([entry, ...kept].slice(0, MAX_VIDEOS));
    } catch (error) {
      await deleteFileQuietly(entry.uri);
      throw error;
    }
    await deleteFilesQuietly(kept.slice(MAX_VIDEOS - 1).map((evicted) => evicted.uri));
    return entry;
  });
}

interface Index {
  videos: SavedLyricVideo[];
  /** False if the stored value isn't a list. Then it isn't known which files belong to the library. */
  isReadable: boolean;
}

async function readIndex(): Promise<Index> {
  const stored = parseJson((await storage.getItem(INDEX_KEY)) ?? "[]");
  if (!Array.isArray(stored)) return { videos: [], isReadable: false };
  return { videos: stored.filter(isEntry), isReadable: true };
}

function isEntry(value: unknown): value is SavedLyricVideo {
  const { id, uri, scope, title, createdAt } = asRecord(value);
  return (
    typeof id === "string" &&
    ID.test(id) &&
    uri === fileOf(id) &&
    typeof scope === "string" &&
    typeof title === "string" &&
    title.length <= MAX_TITLE_LENGTH &&
    Number.isFinite(createdAt)
  );
}

const writeIndex = (videos: readonly SavedLyricVideo[]) => storage.setItem(INDEX_KEY, JSON.stringify(videos));

/** Deletes entries without a file, and video files without an entry. */
async function reconcile({ videos, isReadable }: Index): Promise<SavedLyricVideo[]> {
  const found: SavedLyricVideo[] = [];
  for (const video of videos) {
    // If a file can't be checked now, its entry stays.
    const bytes = await videoSize(video.uri).catch(() => null);
    if (bytes !== 0) found.push(bytes === null ? video : { ...video, bytes });
  }
  const kept = found.sort((a, b) => b.createdAt - a.createdAt).slice(0, MAX_VIDEOS);
  if (JSON.stringify(kept) !== JSON.stringify(videos)) await writeIndex(kept);

  if (isReadable) {
    const names = await listFolder(FOLDER).catch(() => []);
    const strays = names.filter((name) => name.endsWith(".mp4") && ID.test(name.slice(0, -4)));
    const keptFiles = kept.map(({ uri }) => uri);
    await deleteFilesQuietly(strays.map((name) => FOLDER + name).filter((uri) => !keptFiles.includes(uri)));
  }
  return kept;
}

/** In bytes; 0 if the file isn't a video. */
async function videoSize(uri: string): Promise<number> {
  const { exists, isFolder, size } = await fileInfo(uri);
  return exists && !isFolder && size > NO_VIDEO_BYTES ? size : 0;
}
