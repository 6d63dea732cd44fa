import { leaveTransfer } from "../../../../files/fileTransfers";
import { downloadMediaFile } from "../../../../files/mediaDownload";
import { publicMediaError } from "../../../../files/publicMediaError";
import { deleteFileQuietly, deleteFilesQuietly, hasContent } from "../../../../files/workingFiles";
import { createStore } from "../../../../lib/store";
import { text } from "../../../../lib/text";
import type { AudioPlayer, AudioStatus } from "../../../../platform/audio";
import { acceptsAddress } from "../../../../platform/buildSettings";

export type AiPlaybackPhase =
  | "idle"
  | "remote_loading"
  | "local_downloading"
  | "local_loading"
  /** Loaded, but the player refused to start. */
  | "ready"
  /** Stays like this after the end of the sound. */
  | "playing"
  | "paused"
  | "error";

export interface AiPlaybackLinks {
  streamUrl?: string;
  /** The address for the local copy. Default: the stream's. */
  downloadUrl?: string;
}

/** A link or a local file, or a record with both. */
export type AiPlaybackSource =
  | string
  | (AiPlaybackLinks & {
      url?: string;
      /** Downloads the file instead of streaming it. */
      preferLocal?: boolean;
      resolveSource?: ResolveLinks;
    });

/** Returns links that haven't expired. `hasRunOut` reports that the last ones have. */
type ResolveLinks = (hasRunOut: boolean) => Promise<AiPlaybackLinks>;

type ShownStatus = Omit<AudioStatus, "currentTime">;

interface PlaybackState {
  /** Empty if nothing is selected. */
  activePlaybackKey: string;
  playbackPhase: AiPlaybackPhase;
  /** The progress of the local copy's download, 0 to 1; null while its size is unknown. */
  playbackProgress: number | null;
  playbackError: string;
  /** Without the position, which would make the screen render several times a second. */
  playbackStatus: ShownStatus;
}

/** One press on play. The next press replaces it. */
interface Attempt {
  key: string;
  streamUrl: string;
  downloadUrl: string;
  resolveSource?: ResolveLinks;
  /** The player's events are about this attempt. */
  isInPlayer: boolean;
  isLocal: boolean;
  isPaused: boolean;
  isFallbackTried: boolean;
}

const PATIENCE_MS = 8000;
const DOWNLOAD_LIMIT_MS = 300_000;
const NEAR_THE_END = 0.25;

const AT_REST = {
  activePlaybackKey: "",
  playbackPhase: "idle",
  playbackProgress: 0,
  playbackError: "",
} as const;

export const isLoadingPhase = (phase: AiPlaybackPhase) =>
  phase === "remote_loading" || phase === "local_downloading" || phase === "local_loading";

/** Plays one result at a time: from its link, or from a downloaded copy if the stream fails or stalls. */
export function createAudioPlayback(player: AudioPlayer) {
  const store = createStore<PlaybackState>({ ...AT_REST, playbackStatus: shownStatus(player.snapshot()) });
  const { snapshot, update } = store;
  /** Files that were downloaded on this screen, by key. */
  const copies = new Map<string, string>();
  let attempt: Attempt | null = null;
  let stallTimer: ReturnType<typeof setTimeout> | undefined;
  let download: AbortController | null = null;

  function dropAttempt(): void {
    attempt = null;
    stopWaiting();
    download?.abort();
    download = null;
    // A paused source would continue to load.
    player.release();
  }

  function stop(): void {
    dropAttempt();
    update(AT_REST);
  }

  /** Call it also when the sound's controls disappear. A sound that is still loading doesn't start then. */
  function pause(): void {
    if (isLoadingPhase(snapshot().playbackPhase)) stop();
    if (!attempt || snapshot().playbackPhase === "error") return;
    attempt.isPaused = true;
    stopWaiting();
    player.pause();
    update({ playbackPhase: "paused" });
  }

  function stopWaiting(): void {
    clearTimeout(stallTimer);
    stallTimer = undefined;
  }

  function waitFor(current: Attempt): void {
    stallTimer ??= setTimeout(() => void fallBack(current), PATIENCE_MS);
  }

  function fail(current: Attempt, error: unknown): void {
    if (current !== attempt) return;
    stopWaiting();
    current.isInPlayer = false;
    update({ playbackPhase: "error", playbackProgress: 0, playbackError: publicMediaError(error) });
  }

  async function togglePlayback(givenKey: string, source: AiPlaybackSource): Promise<void> {
    const key = text(givenKey);
    const options = typeof source === "string" ? { url: source } : source;
    const streamUrl = text(options.streamUrl) || text(options.url);
    if (!key || !streamUrl) return;
    if (key === snapshot().activePlaybackKey && (await pressAgain())) return;

    dropAttempt();
    const current: Attempt = {
      key,
      streamUrl,
      downloadUrl: text(options.downloadUrl) || streamUrl,
      resolveSource: options.resolveSource,
      isInPlayer: false,
      isLocal: streamUrl.startsWith("file:"),
      isPaused: false,
      isFallbackTried: false,
    };
    attempt = current;
    update({ ...AT_REST, activePlaybackKey: key, playbackPhase: "remote_loading" });
    if (await playKeptCopy(current)) return;
    if (!(await renewLinks(current))) return;
    if (current !== attempt) return;
    if (options.preferLocal && !current.isLocal) await fallBack(current);
    else await stream(current);
  }

  /** Handles a press on the active result. Returns false if it must start again. */
  async function pressAgain(): Promise<boolean> {
    const { playbackPhase } = snapshot();
    const { playing, isLoaded, isBuffering, duration, currentTime, error } = player.snapshot();
    const current = attempt;
    if (!current || playbackPhase === "error") return false;
    const isLoading = isLoadingPhase(playbackPhase);
    if (error && !isLoading) return false;
    if (isLoading || playing) {
      pause();
      return true;
    }
    if (!isLoaded && !isBuffering) return false;
    current.isPaused = false;
    update({ playbackPhase: "playing", playbackError: "" });
    const hasEnded = duration > 0 && currentTime >= duration - NEAR_THE_END;
    if (hasEnded) await player.seek(0).catch(() => undefined);
    if (current === attempt && !current.isPaused) player.play();
    return true;
  }

  async function takeLinks(current: Attempt, hasRunOut = false): Promise<void> {
    if (!current.resolveSource) return;
    const links = await current.resolveSource(hasRunOut);
    current.streamUrl = text(links.streamUrl);
    current.downloadUrl = text(links.downloadUrl) || current.streamUrl;
    if (!acceptsAddress(current.streamUrl)) throw new Error("تسجيل غير متاح.");
  }

  async function renewLinks(current: Attempt): Promise<boolean> {
    try {
      await takeLinks(current);
      return true;
    } catch (error) {
      fail(current, error);
      return false;
    }
  }

  async function stream(current: Attempt): Promise<void> {
    waitFor(current);
    try {
      await load(current, current.streamUrl);
    } catch {
      await fallBack(current);
    }
  }

  async function load(current: Attempt, uri: string): Promise<void> {
    await player.replace(uri);
    if (current !== attempt) return;
    current.isInPlayer = true;
    player.play();
  }

  async function playLocalCopy(current: Attempt, uri: string): Promise<void> {
    if (current !== attempt) return;
    current.isLocal = true;
    update({ playbackPhase: "local_loading", playbackProgress: 1, playbackError: "" });
    await load(current, uri).catch((error) => fail(current, error));
  }

  async function playKeptCopy(current: Attempt): Promise<boolean> {
    const copy = copies.get(current.key);
    if (!copy) return false;
    if (!(await hasContent(copy))) {
      copies.delete(current.key);
      return false;
    }
    await playLocalCopy(current, copy);
    return true;
  }

  async function fallBack(current: Attempt): Promise<void> {
    if (current !== attempt || download) return;
    stopWaiting();
    if (current.isLocal) {
      fail(current, "تعذّر تشغيل الملف على هذا الجهاز. يمكنك حفظه وفتحه بمشغّل آخر.");
      return;
    }
    if (current.isFallbackTried) return;
    current.isFallbackTried = true;
    current.isInPlayer = false;
    player.release();
    update({ playbackPhase: "local_downloading", playbackProgress: null, playbackError: "" });
    const copy = await downloadCopy(current);
    if (copy) await playLocalCopy(current, copy);
  }

  /** Returns an empty text if the download failed or another press has replaced the attempt. Shows a failure itself. */
  async function downloadCopy(current: Attempt): Promise<string> {
    const { signal } = (download = new AbortController());
    const renewable = async (hasRunOut: boolean) => {
      if (hasRunOut) await takeLinks(current, hasRunOut);
      return current.downloadUrl;
    };
    try {
      const { uri } = await downloadMediaFile(current.resolveSource ? renewable : current.downloadUrl, {
        category: "ai-audio",
        timeoutMs: DOWNLOAD_LIMIT_MS,
        signal,
        onProgress: (playbackProgress) => {
          if (current === attempt) update({ playbackProgress });
        },
      });
      if (current === attempt) {
        copies.set(current.key, uri);
        return uri;
      }
      await deleteFileQuietly(uri);
    } catch (error) {
      fail(current, error);
    } finally {
      if (download?.signal === signal) download = null;
    }
    return "";
  }

  function onPlayerChange(): void {
    const status = shownStatus(player.snapshot());
    if (isSame(status, snapshot().playbackStatus)) return;
    update({ playbackStatus: status });

    const current = attempt;
    // A paused result must not start by itself, even if its stream fails.
    if (!current?.isInPlayer || current.isPaused) return;
    if (status.error) void fallBack(current);
    else if (status.isBuffering && !current.isLocal) waitFor(current);
    else if (status.isLoaded && !status.isBuffering) noteLoaded(status);
  }

  function noteLoaded({ playing }: ShownStatus): void {
    stopWaiting();
    if (!isLoadingPhase(snapshot().playbackPhase)) return;
    update({ playbackPhase: "playing", playbackProgress: 0 });
    if (playing) return;
    try {
      player.play();
    } catch {
      update({ playbackPhase: "ready" });
    }
  }

  async function seekTo(seconds: number): Promise<void> {
    const current = attempt;
    const { isLoaded, duration } = player.snapshot();
    if (!isLoaded || !Number.isFinite(seconds) || duration <= 0) return;
    await player.seek(Math.min(duration, Math.max(0, seconds))).catch((error) => {
      if (current === attempt) update({ playbackError: publicMediaError(error) });
    });
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    player,
    togglePlayback,
    pause,
    seekTo,
    stop,
    /** The file that was downloaded for playing, so that it isn't downloaded again; empty without one. */
    copyOf: (key: string) => copies.get(key) ?? "",
    /** Marks the screen as mounted. Returns the function that marks it as unmounted. */
    open() {
      const stopListening = player.subscribe(onPlayerChange);
      return () => {
        stopListening();
        if (download) leaveTransfer(download);
        stop();
        void deleteFilesQuietly([...copies.values()]);
        copies.clear();
      };
    },
  };
}

function shownStatus({ isLoaded, playing, isBuffering, duration, error }: AudioStatus): ShownStatus {
  return { isLoaded, playing, isBuffering, duration, error: error.trim() };
}

const isSame = (one: ShownStatus, other: ShownStatus) =>
  (Object.keys(one) as (keyof ShownStatus)[]).every((field) => one[field] === other[field]);
