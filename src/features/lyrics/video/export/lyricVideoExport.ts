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

/** A track, its timed words and the video's design. The export now owns the picture's file and deletes it. */
export interface LyricVideoJob extends LyricVideoDesign {
  audioUrl: string;
  /** A link to the same track that hasn't expired. */
  freshAudioUrl?: MediaLink;
  words: readonly LyricTimingWord[];
  /** The song's text as the user knows it; empty to use only the timed words. */
  sourceLyrics: string;
  /** The order that the timing was bought with. */
  orderId: string;
  title?: string;
}

interface ShownVideo {
  uri: string;
  bytes: number;
  title: string;
  /** The file is the library's copy, which stays on the phone. */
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
  /** The state of `library`. If it isn't "known", an empty list doesn't mean that there are no videos. */
  libraryStatus: "loading" | "failed" | "known";
  /** The last job. It can be run again without paying for the timing again. */
  keptJob: LyricVideoJob | null;
}

interface Run {
  controller: AbortController;
  /** The renderer's id for the job; empty until it has one. */
  jobId: string;
}

const AT_REST: Pick<ExportStore, "state" | "keptJob"> = { state: { phase: "idle" }, keptJob: null };

/** How long a notice is shown if no dialog closes it. */
const SHORT_NOTICE_MS = 5000;

const ignore = () => undefined;

/**
 * Copies the video under its title, for other apps. They may read it later, so the copy stays until the storage
 * maintenance deletes it.
 */
async function copyNamedByTitle({ uri, title }: ShownVideo): Promise<string> {
  const copy = await createTemporaryFileUri("ai-exports", safeTitle(title), "mp4");
  try {
    await copyFile(uri, copy);
    return copy;
  } catch {
    // If there is no space for a copy, the original is shared under its own file name.
    await deleteFileQuietly(copy);
    return uri;
  }
}

/**
 * Makes lyric videos, one at a time, and stores, saves and shares them. `showNotice` shows a short text to the user; an
 * empty text hides the last one.
 */
export function createLyricVideoExport(scope: AccountScope, showNotice: (text: string) => void) {
  const store = createOwnedStore<ExportStore>({ ...AT_REST, library: [], libraryStatus: "loading" });
  const show = (state: LyricVideoExportState) => store.update({ state });
  /** Only the video that was opened or started last is shown. */
  const shown = createLatestOnly();

  let isNoticeShown = false;
  const notify = (text: string) => {
    if (text || isNoticeShown) showNotice(text);
    isNoticeShown = text !== "";
  };

  const notifyShortly = createPassingNotice(notify, SHORT_NOTICE_MS);

  const picture = createOwnedFile();
  /** A finished video that couldn't be added to the library. */
  const unsaved = createOwnedFile();
  /** Kept, so that another run with the same track needs no download. */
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
      notify("تصدير الكلمات يحتاج إصدار التطبيق الذي يحتوي على الترميز المحلي.");
      return false;
    }
    if (current) return false;
    if (!isWordCount(job.words) || !acceptsAddress(job.audioUrl) || !job.imageUri.startsWith("file://")) {
      notify("نتيجة التوقيت أو ملف الأغنية غير متاحين.");
      return false;
    }

    const mine: Run = { controller: new AbortController(), jobId: "" };
    const isHere = store.capture();
    const isActive = () => current === mine && isHere();
    current = mine;
    shown.start();
    // A retry must never make the video of an earlier song.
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
        notify(error);
      }
    } finally {
      if (current === mine) current = null;
    }
    return false;
  }

  /** Returns an empty text if the run has ended meanwhile. */
  async function fetchTrack(
    { audioUrl, freshAudioUrl }: LyricVideoJob,
    { controller }: Run,
    isActive: () => boolean,
  ): Promise<string> {
    // Android may have cleared the cache.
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

  /** Completes the copy even if the user has left or cancelled meanwhile. */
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
      notify("تعذر الحفظ المحلي. احفظ الفيديو في هاتفك قبل الإغلاق.");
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

  /** Ends the run at once, even if the renderer needs longer. */
  async function stop(): Promise<void> {
    const stopped = current;
    if (!stopped) return;
    current = null;
    stopped.controller.abort();
    // The renderer may still read this file, so a new run must not use it.
    const audioUri = track.handOver();
    if (stopped.jobId) await cancelLyricVideoAsync(stopped.jobId).catch(ignore);
    await deleteFileQuietly(audioUri);
  }

  async function openSaved({ id }: SavedLyricVideo): Promise<boolean> {
    if (current) return false;
    notify("");
    const isHere = store.capture();
    const isNewest = shown.start();
    const library = await refreshLibrary().catch(() => store.snapshot().library);
    if (!isHere() || !isNewest()) return false;
    const video = library.find((entry) => entry.id === id);
    if (!video) {
      notifyShortly("هذا الفيديو لم يعد موجودًا في الهاتف.");
      return false;
    }
    const { uri, title, bytes } = video;
    show({ phase: "ready", uri, title, bytes, localSaved: true });
    return true;
  }

  /** Shows the result in an alert, as the video's dialog covers the screen's own notices. */
  async function saveOrShare(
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
      notify("");
      unsaved.drop();
      track.drop();
      store.update(AT_REST);
    },
    save: () => saveOrShare("saving", ({ uri, title }) => saveMediaToPhone(uri, `${safeTitle(title)}.mp4`)),
    share: () =>
      saveOrShare("sharing", async (video) => shareMediaFile(await copyNamedByTitle(video), "video/mp4")),
    /** Call it when the screen is mounted, and the returned function when it is unmounted. */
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
