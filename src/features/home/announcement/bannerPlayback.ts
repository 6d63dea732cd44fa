import { createSerialQueue } from "../../../lib/serialQueue";
import { createStore } from "../../../lib/store";
import type { VideoPlayer, VideoStatus } from "../../../platform/video";

interface BannerPlaybackState {
  isPlaying: boolean;
  /** Nothing yet, the preview frame of the paused video, or the running video. */
  picture: "none" | "preview" | "video";
  /** All addresses have failed. The next press tries them again. */
  hasFailed: boolean;
  /** The downloaded share of the video, from 0 to 1. 0 when no download is running. */
  fetched: number;
}

/** Downloads the video and returns the address to play first. */
type FetchVideo = (onProgress: (share: number) => void) => Promise<string>;

const PREVIEW_TIME = 1.5;
/** Before this time, a player may still show an older frame. */
const FIRST_SURE_TIME = 0.12;
const STALL_MS = 7000;
const REMOTE_STALL_MS = 25_000;

/**
 * The video is paused until the user presses play, and shows a preview frame if it was prepared. If the first address
 * fails or stalls, the remote one is tried once.
 */
export function createBannerPlayback(player: VideoPlayer, remoteUri: string, fetchVideo: FetchVideo) {
  const store = createStore<BannerPlaybackState>({
    isPlaying: false,
    picture: "none",
    hasFailed: false,
    fetched: 0,
  });
  const inTurn = createSerialQueue();
  let isReleased = false;
  let isPlayWanted = false;
  let isReplacing = false;
  let isFetchStarted = false;
  let stallTimer: ReturnType<typeof setTimeout> | undefined;

  // These describe the current source.
  let source = "";
  let isReady = false;
  let isPreviewSet = false;
  let isFrameRendered = false;
  let hasStarted = false;

  function update(patch: Partial<BannerPlaybackState>) {
    store.update(patch);
    clearTimeout(stallTimer);
    const { isPlaying, picture } = store.snapshot();
    if (!source || !isPlaying || picture === "video") return;
    stallTimer = setTimeout(fail, source === remoteUri ? REMOTE_STALL_MS : STALL_MS);
  }

  /** Returns false if the player throws. */
  function attempt(step: () => void): boolean {
    try {
      step();
      return true;
    } catch {
      return false;
    }
  }

  /** Runs only once. The download continues even if the page is left. */
  async function prepare() {
    if (isFetchStarted) return;
    isFetchStarted = true;
    const uri = await fetchVideo((fetched) => update({ fetched })).catch(() => remoteUri);
    update({ fetched: 0 });
    if (!isReleased) await load(uri);
  }

  async function load(uri: string) {
    source = uri;
    isReady = isPreviewSet = isFrameRendered = false;
    // If play was pressed, the new source starts from its beginning by itself.
    hasStarted = isPlayWanted;
    update({ picture: "none" });
    const isLoaded = await inTurn(async () => {
      if (isReleased) return true;
      isReplacing = true;
      try {
        await player.replace(uri);
        return isReleased || attempt(isPlayWanted ? player.play : player.pause);
      } catch {
        return false;
      } finally {
        isReplacing = false;
      }
    });
    if (!isLoaded && uri === source) fail();
  }

  function fail() {
    if (isReleased) return;
    if (remoteUri && source !== remoteUri) {
      void load(remoteUri);
      return;
    }
    pause();
    update({ hasFailed: true });
  }

  function handleStatus(status: VideoStatus) {
    // While a source is being replaced, `replace` itself reports the errors.
    if (status === "error" && !isReplacing) fail();
    if (status !== "readyToPlay") return;
    isReady = true;
    if (isPlayWanted) {
      attempt(player.play);
    } else if (!isPreviewSet) {
      isPreviewSet = true;
      const duration = player.duration();
      const lastTime = duration > 0 ? Math.max(0, duration - 0.05) : PREVIEW_TIME;
      attempt(() => player.seek(Math.min(PREVIEW_TIME, lastTime)));
      attempt(player.pause);
      showPreview();
    }
  }

  function showPreview() {
    const isAtRest = isPreviewSet && !isPlayWanted && store.snapshot().picture === "none";
    if (isFrameRendered && isAtRest) update({ picture: "preview" });
  }

  function handleTime(time: number) {
    if (isPlayWanted && time > FIRST_SURE_TIME && store.snapshot().picture !== "video") {
      update({ picture: "video" });
    }
  }

  function forgetFailure() {
    source = "";
    isFetchStarted = isReady = hasStarted = false;
    update({ hasFailed: false });
  }

  function play() {
    isPlayWanted = true;
    if (store.snapshot().hasFailed) forgetFailure();
    void prepare();
    const isAccepted = attempt(() => {
      if (!hasStarted) {
        player.seek(0);
        hasStarted = true;
        isFrameRendered = false;
        update({ picture: "none" });
      }
      // Otherwise `handleStatus` starts the player as soon as it is ready.
      if (isReady) player.play();
    });
    update({ isPlaying: true });
    if (!isAccepted) fail();
  }

  function pause() {
    isPlayWanted = false;
    attempt(player.pause);
    update({ isPlaying: false });
  }

  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    pause,
    /** Downloads the video and shows its preview frame. The first press on play also downloads it. */
    prepare: () => void prepare(),
    togglePlayback: () => (store.snapshot().isPlaying ? pause() : play()),

    noteFirstFrame() {
      isFrameRendered = true;
      showPreview();
    },

    /** Returns the function that stops the video and releases the player. */
    start(): () => void {
      const stops = [player.onStatus(handleStatus), player.onTime(handleTime)];
      return () => {
        pause();
        isReleased = true;
        stops.forEach((stop) => stop());
        // The player must not be released while it loads a source or while the view still uses it.
        void inTurn(async () => setTimeout(() => attempt(player.release)));
      };
    },
  };
}
