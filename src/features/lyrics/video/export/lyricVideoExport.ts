import { downloadMediaFile, type MediaLink } from "../../../../files/mediaDownload";
import {
  saveMediaToPhone,
  shareMediaFile,
  type MediaSaveResult,
  type MediaShareResult,
} from "../../../../files/mediaSaveShare";
import { createOwnedFile } from "../../../../files/ownedFile";
import { createTemporaryFileUri, deleteFileQuietly, hasContent } from "../../../../files/workingFiles";
import { createOwnedStore } from "../../../../frame/ownedStore";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { showAlert } from "../../../../platform/alert";
import { acceptsAddress } from "../../../../platform/buildSettings";
import { copyFile } from "../../../../platform/files";
import type { AccountScope } from "../../../../services/session/accountScope";
import { createPassingNotice } from "../../../ai/shared/passingNotice";
import { listLyricVideos, retainLyricVideo, type SavedLyricVideo } from "../library/videoLibrary";
import { cancelLyricVideoAsync, lyricVideoAvailable, type LyricVideoEvent } from "../renderer";
import { lyricVideoDesign, type LyricVideoDesign } from "../videoOptions";
import { isWordCount, prepareLyricDisplayWords, type LyricTimingWord } from "../words/displayWords";
import { publicError, safeTitle } from "./exportTexts";
import { renderLyricVideo } from "./renderLyricVideo";

/** A track, its timed words and how the video is to look. The picture's file belongs to the export from now on. */
export interface LyricVideoJob extends LyricVideoDesign {
  audioUrl: string;
  /** Gives a link to the same track that has not run out. */
  freshAudioUrl?: MediaLink;
  words: readonly LyricTimingWord[];
  /** The song's text as the person knows it; "" for the timed words alone. */
  sourceLyrics: string;
  /** The order that the timing was bought with. */
  orderId: string;
  title?: string;
}

interface ShownVideo {
  uri: string;
  bytes: number;
  title: string;
  /** It is the library's copy and stays on the phone. */
  localSaved: boolean;
}

export type LyricVideoExportState =
  | { phase: "idle" | "cancelled" }
  /** 0 to 1. */
  | { phase: "downloading" | "exporting"; progress: number }
  | ({ phase: "ready" | "saving" | "sharing" } & ShownVideo)
  | { phase: "failed"; error: string };

interface ExportStore {
  state: LyricVideoExportState;
  /** The account's videos, the newest first. */
  library: readonly SavedLyricVideo[];
  /** How its last reading went: unless it is known, an empty one says nothing. */
  libraryStatus: "loading" | "failed" | "known";
  /** Can be run again without buying its timing anew. */
  keptJob: LyricVideoJob | null;
}

interface Run {
  controller: AbortController;
  /** The renderer's; "" until it has one. */
  jobId: string;
}

const AT_REST: Pick<ExportStore, "state" | "keptJob"> = { state: { phase: "idle" }, keptJob: null };

/** How long a notice stands that no dialog takes away with it. */
const SHORT_NOTICE_MS = 5000;

const ignore = () => undefined;

/** A copy for other apps. They may read it later, so it stays until the storage maintenance removes it. */
async function underItsTitle({ uri, title }: ShownVideo): Promise<string> {
  const copy = await createTemporaryFileUri("ai-exports", safeTitle(title), "mp4");
  try {
    await copyFile(uri, copy);
    return copy;
  } catch {
    // Without room for a copy the video goes out under the name that it has.
    await deleteFileQuietly(copy);
    return uri;
  }
}

/**
 * Makes lyric videos, one at a time, and keeps, saves and shares them. `showNotice` shows a short text to the person, or
 * takes it away again.
 */
export function createLyricVideoExport(scope: AccountScope, showNotice: (text: string) => void) {
  const store = createOwnedStore<ExportStore>({ ...AT_REST, library: [], libraryStatus: "loading" });
  const show = (state: LyricVideoExportState) => store.update({ state });
  /** What was opened or started last is what the person sees. */
  const shown = createLatestOnly();

  let isNoticeShown = false;
  const tell = (text: string) => {
    if (text || isNoticeShown) showNotice(text);
    isNoticeShown = text !== "";
  };

  const tellShortly = createPassingNotice(tell, SHORT_NOTICE_MS);

  const picture = createOwnedFile();
  /** A finished video that found no place in the library. */
  const unsaved = createOwnedFile();
  /** Spares another run of the same track the download. */
  const track = createOwnedFile();
  let trackUrl = "";
  let current: Run | null = null;

  async function refreshLibrary(): Promise<readonly SavedLyricVideo[]> {
    const isHere = store.capture();
    if (store.snapshot().libraryStatus === "failed") store.update({ libraryStatus: "loading" });
    try {
      const library = await listLyricVideos(scope);
      if (isHere()) store.update({ library, libraryStatus: "known" });
      return library;
    } catch (error) {
      if (isHere()) store.update({ libraryStatus: "failed" });
      throw error;
    }
  }

  async function run(job: LyricVideoJob): Promise<boolean> {
    if (!lyricVideoAvailable()) {
      tell("تصدير الكلمات يحتاج إصدار التطبيق الذي يحتوي على الترميز المحلي.");
      return false;
    }
    if (current) return false;
    if (!isWordCount(job.words) || !acceptsAddress(job.audioUrl) || !job.imageUri.startsWith("file://")) {
      tell("نتيجة التوقيت أو ملف الأغنية غير متاحين.");
      return false;
    }

    const mine: Run = { controller: new AbortController(), jobId: "" };
    const isHere = store.capture();
    const isActive = () => current === mine && isHere();
    current = mine;
    shown.start();
    // Trying again must never make the video of an earlier song.
    store.update({ keptJob: null });
    unsaved.drop();
    picture.hold(job.imageUri);
    try {
      const words = prepareLyricDisplayWords(job.words, job.sourceLyrics);
      store.update({ keptJob: job, state: { phase: "downloading", progress: 0 } });
      const audioUri = await fetchTrack(job, mine, isActive);
      if (!audioUri) return false;
      const request = { audioUri, words, ...lyricVideoDesign(job) };
      const video = await renderLyricVideo(request, {
        signal: mine.controller.signal,
        onJob: (jobId) => {
          mine.jobId = jobId;
        },
        onProgress: (progress) => {
          if (isActive()) show({ phase: "exporting", progress });
        },
      });
      if (isActive()) return await keepVideo(video, safeTitle(job.title), isActive);
      await deleteFileQuietly(video.uri);
    } catch (failure) {
      if (isActive()) {
        const error = publicError(failure);
        show({ phase: "failed", error });
        tell(error);
      }
    } finally {
      if (current === mine) current = null;
    }
    return false;
  }

  /** "" when the run has ended meanwhile. */
  async function fetchTrack(
    { audioUrl, freshAudioUrl }: LyricVideoJob,
    { controller }: Run,
    isActive: () => boolean,
  ): Promise<string> {
    // The phone may have emptied its cache.
    const hasTrack = trackUrl === audioUrl && (await hasContent(track.uri()));
    if (!isActive()) return "";
    if (hasTrack) return track.uri();
    const download = await downloadMediaFile(freshAudioUrl ?? audioUrl, {
      category: "music-lyric-export",
      extension: "mp3",
      signal: controller.signal,
      onProgress: (fraction) => {
        if (isActive()) show({ phase: "downloading", progress: fraction ?? 0 });
      },
    });
    if (!isActive()) {
      await deleteFileQuietly(download.uri);
      return "";
    }
    track.hold(download.uri);
    trackUrl = audioUrl;
    return download.uri;
  }

  /** The copy is completed also for who has left or cancelled meanwhile. */
  async function keepVideo(
    { uri, bytes }: LyricVideoEvent,
    title: string,
    isActive: () => boolean,
  ): Promise<boolean> {
    const kept = await retainLyricVideo({ uri, title, scope }).catch(() => null);
    if (kept) await refreshLibrary().catch(ignore);
    const isShown = isActive();
    if (kept || !isShown) await deleteFileQuietly(uri);
    if (!isShown) return false;
    if (!kept) {
      unsaved.hold(uri);
      tell("تعذر الحفظ المحلي. احفظ الفيديو في هاتفك قبل الإغلاق.");
    }
    show({
      phase: "ready",
      uri: kept?.uri ?? uri,
      bytes: kept?.bytes ?? bytes,
      title,
      localSaved: kept !== null,
    });
    return true;
  }

  /** Ends the run at once; the renderer may take its time. */
  async function stop(): Promise<void> {
    const stopped = current;
    if (!stopped) return;
    current = null;
    stopped.controller.abort();
    // The renderer may still read it, and a new run must not.
    const audioUri = track.handOver();
    if (stopped.jobId) await cancelLyricVideoAsync(stopped.jobId).catch(ignore);
    await deleteFileQuietly(audioUri);
  }

  async function openSaved({ id }: SavedLyricVideo): Promise<boolean> {
    if (current) return false;
    tell("");
    const isHere = store.capture();
    const isNewest = shown.start();
    const library = await refreshLibrary().catch(() => store.snapshot().library);
    if (!isHere() || !isNewest()) return false;
    const video = library.find((entry) => entry.id === id);
    if (!video) {
      tellShortly("هذا الفيديو لم يعد موجودًا في الهاتف.");
      return false;
    }
    const { uri, title, bytes } = video;
    show({ phase: "ready", uri, title, bytes, localSaved: true });
    return true;
  }

  /** How it went is told in an alert: the video's own dialog covers whatever the screen says. */
  async function handOut(
    phase: "saving" | "sharing",
    task: (video: ShownVideo) => Promise<MediaSaveResult | MediaShareResult>,
  ): Promise<boolean> {
    const { state } = store.snapshot();
    if (state.phase !== "ready" || !state.uri) return false;
    const isHere = store.capture();
    const handing = { ...state, phase };
    show(handing);
    try {
      const result = await task(state);
      if ("shared" in result) return true;
      if (result.message && isHere()) showAlert("تم الحفظ", result.message);
      return result.saved;
    } catch (error) {
      if (isHere()) showAlert(phase === "saving" ? "تعذر الحفظ" : "تعذر المشاركة", publicError(error));
      return false;
    } finally {
      if (store.snapshot().state === handing) show(state);
    }
  }

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    refreshLibrary,
    openSaved,
    run,
    async retry(): Promise<boolean> {
      const { keptJob } = store.snapshot();
      return keptJob !== null && run(keptJob);
    },
    async cancel(): Promise<void> {
      if (!current) return;
      show({ phase: "cancelled" });
      await stop();
    },
    /** Closes the result. */
    release(): void {
      if (current) return;
      tell("");
      unsaved.drop();
      track.drop();
      store.update(AT_REST);
    },
    save: () => handOut("saving", ({ uri, title }) => saveMediaToPhone(uri, `${safeTitle(title)}.mp4`)),
    share: () => handOut("sharing", async (video) => shareMediaFile(await underItsTitle(video), "video/mp4")),
    /** The screen stands, until the function that it gets is called. */
    open() {
      const close = store.open();
      void refreshLibrary().catch(ignore);
      return () => {
        close();
        void stop();
        unsaved.drop();
        picture.drop();
        track.drop();
        store.update(AT_REST);
      };
    },
  };
}
