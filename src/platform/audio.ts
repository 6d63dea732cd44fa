import { createAudioPlayer as createNativePlayer } from "expo-audio";
import { createStore } from "../lib/store";
import { SILENT, type AudioPlayer } from "./audioTypes";

export type { AudioPlayer, AudioStatus } from "./audioTypes";

const MS_BETWEEN_TIMES = 250;

export function createAudioPlayer(): AudioPlayer {
  const status = createStore(SILENT);
  let release = () => {};
  let native: ReturnType<typeof createNativePlayer> | null = null;
  let isPaused = false;
  /** As Android said it last. */
  let isPlaying = false;

  /** A pause or a resumption while the sound is loading sends no event, so its status changes at once. */
  function setPaused(paused: boolean): void {
    isPaused = paused;
    status.update({ playing: isPlaying && !isPaused });
  }

  return {
    snapshot: status.snapshot,
    subscribe: status.subscribe,
    async replace(uri) {
      release();
      // Every source gets a new player: an old one would report the previous source for a while.
      const player = createNativePlayer(uri, { updateInterval: MS_BETWEEN_TIMES });
      native = player;
      const subscription = player.addListener("playbackStatusUpdate", (told) => {
        const { isLoaded, playing, isBuffering, duration, currentTime } = told;
        isPlaying = playing;
        // After a call or the return to the app, expo-audio resumes what was playing before, even if it was paused since.
        if (playing && isPaused) player.pause();
        // Android names the error in one event only, and this player doesn't recover from it.
        const error = told.error || status.snapshot().error;
        status.update({ isLoaded, playing: playing && !isPaused, isBuffering, duration, currentTime, error });
      });
      release = () => {
        release = () => {};
        native = null;
        isPlaying = false;
        subscription.remove();
        // On Android, `remove` only takes the player off a list and `release` frees it. The pause comes first, as it also
        // gives the sound back to other apps.
        player.pause();
        player.remove();
        player.release();
        status.update(SILENT);
      };
    },
    play() {
      setPaused(false);
      native?.play();
    },
    pause() {
      setPaused(true);
      native?.pause();
    },
    seek: async (time) => native?.seekTo(time),
    release: () => release(),
  };
}
