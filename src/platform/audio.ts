import { createAudioPlayer as createNativePlayer } from "expo-audio";
import { createStore } from "../lib/store";
import { SILENT, type AudioPlayer } from "./audioTypes";

export type { AudioPlayer, AudioStatus } from "./audioTypes";

const MS_BETWEEN_TIMES = 250;

export function createAudioPlayer(): AudioPlayer {
  const status = createStore(SILENT);
  let release = () => {};
  let native: ReturnType<typeof createNativePlayer> | null = null;

  return {
    snapshot: status.snapshot,
    subscribe: status.subscribe,
    async replace(uri) {
      release();
      // Every source gets a new player: an old one would report the previous source for a while.
      const player = createNativePlayer(uri, { updateInterval: MS_BETWEEN_TIMES });
      native = player;
      const subscription = player.addListener("playbackStatusUpdate", (told) => {
        const { isLoaded, playing, isBuffering, duration, currentTime, error } = told;
        status.update({ isLoaded, playing, isBuffering, duration, currentTime, error: error ?? "" });
      });
      release = () => {
        release = () => {};
        native = null;
        subscription.remove();
        player.remove();
        status.update(SILENT);
      };
    },
    play: () => native?.play(),
    pause: () => native?.pause(),
    seek: async (time) => native?.seekTo(time),
    release: () => release(),
  };
}
