import { createSerialQueue } from "../../../lib/serialQueue";
import { createStore } from "../../../lib/store";
import type { VideoPlayer, VideoStatus } from "../../../platform/video";

interface BannerPlaybackState {
  isPlaying: boolean;
  /** Nothing to be seen yet, the frame on which the video rests, or the video itself. */
  picture: "none" | "preview" | "video";
  /** No address is left to try. */
  hasFailed: boolean;
}

const PREVIEW_TIME = 1.5;
/** Before this time a player may still show the frame that it showed last. */
const FIRST_SURE_TIME = 0.12;
const STALL_MS = 7000;
const REMOTE_STALL_MS = 25_000;

/**
 * Rests on a preview frame until somebody presses play. An address that fails or stalls gives way to the remote one,
 * once.
 */
export function createBannerPlayback(player: VideoPlayer, remoteUri: string) {
  const store = createStore<BannerPlaybackState>({ isPlaying: false, picture: "none", hasFailed: false });
  const inTurn = createSerialQueue();
  let isReleased = false;
  let isPlayWanted = false;
  let isReplacing = false;
  let stallTimer: ReturnType<typeof setTimeout> | undefined;

  // Of the current source.
  let source = "";
  let isReady = false;
  let isPreviewSet = false;
  let isFrameRendered = false;
  let hasStarted = false;

  function update(patch: Partial<BannerPlaybackState>) {
    store.update(patch);
    clearTimeout(stallTimer);
    const { isPlaying, picture } = store.snapshot();
    if (!isPlaying || picture === "video") return;
    stallTimer = setTimeout(fail, source === remoteUri ? REMOTE_STALL_MS : STALL_MS);
  }

  /** False when the player refuses. */
  function attempt(step: () => void): boolean {
    try {
      step();
      return true;
    } catch {
      return false;
    }
  }

  async function load(uri: string) {
    source = uri;
    isReady = isPreviewSet = isFrameRendered = hasStarted = false;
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

  function hearStatus(status: VideoStatus) {
    // What goes wrong while a source is being replaced is told by the replacing itself.
    if (status === "error" && !isReplacing) fail();
    if (status !== "readyToPlay") return;
    isReady = true;
    if (isPlayWanted) {
      attempt(player.play);
    } else if (!isPreviewSet) {
      isPreviewSet = true;
      const duration = player.duration();
      const lastMoment = duration > 0 ? Math.max(0, duration - 0.05) : PREVIEW_TIME;
      attempt(() => player.seek(Math.min(PREVIEW_TIME, lastMoment)));
      attempt(player.pause);
      showPreview();
    }
  }

  function showPreview() {
    const isAtRest = isPreviewSet && !isPlayWanted && store.snapshot().picture === "none";
    if (isFrameRendered && isAtRest) update({ picture: "preview" });
  }

  function hearTime(time: number) {
    if (isPlayWanted && time > FIRST_SURE_TIME && store.snapshot().picture !== "video") {
      update({ picture: "video" });
    }
  }

  function play() {
    isPlayWanted = true;
    const isAccepted = attempt(() => {
      if (!hasStarted) {
        player.seek(0);
        hasStarted = true;
        isFrameRendered = false;
        update({ picture: "none" });
      }
      // Until then the player starts as soon as it is ready.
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
    togglePlayback: () => (store.snapshot().isPlaying ? pause() : play()),

    noteFirstFrame() {
      isFrameRendered = true;
      showPreview();
    },

    /** Returns the function that ends everything and gives the player back. */
    start(uri: string): () => void {
      const stops = [player.onStatus(hearStatus), player.onTime(hearTime)];
      void load(uri);
      return () => {
        pause();
        isReleased = true;
        stops.forEach((stop) => stop());
        // A source that is being replaced and the view must have let go of the player first.
        void inTurn(async () => setTimeout(() => attempt(player.release)));
      };
    },
  };
}
