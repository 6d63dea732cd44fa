/*
 * Wraps an expo-video player in the app's own VideoPlayer interface. createVideoPlayer returns a
 * plain object whose methods forward to the native player, and notes the pair in a WeakMap.
 * VideoView finds the native player there, so it can only show players made by this module.
 */
import { createVideoPlayer as createNativePlayer, VideoView as NativeView } from "expo-video";
import type { VideoPlayer, VideoPlayerOptions, VideoViewProps } from "./videoTypes";

export type { VideoPlayer, VideoStatus } from "./videoTypes";

const SECONDS_BETWEEN_TIMES = 0.2;

const nativePlayers = new WeakMap<VideoPlayer, ReturnType<typeof createNativePlayer>>();

export function createVideoPlayer({ loop = false }: VideoPlayerOptions = {}): VideoPlayer {
  const native = createNativePlayer(null);
  native.loop = loop;
  // expo-video sends no timeUpdate events at its default interval of 0, so onTime depends on this
  // line. With 0.2 they come about five times a second.
  native.timeUpdateEventInterval = SECONDS_BETWEEN_TIMES;
  const player: VideoPlayer = {
    replace: (uri) => native.replaceAsync(uri),
    play: () => native.play(),
    pause: () => native.pause(),
    seek(time) {
      native.currentTime = time;
    },
    duration: () => native.duration,
    onStatus(listener) {
      const subscription = native.addListener("statusChange", ({ status }) => listener(status));
      return () => subscription.remove();
    },
    onTime(listener) {
      const subscription = native.addListener("timeUpdate", ({ currentTime }) => listener(currentTime));
      return () => subscription.remove();
    },
    release: () => native.release(),
  };
  // The weak key lets the native player be collected together with its wrapper.
  nativePlayers.set(player, native);
  return player;
}

/**
 * `controls` switches the buttons, full screen and picture in picture together.
 */
export function VideoView({ player, fit, controls = false, onFirstFrame, style }: VideoViewProps) {
  return (
    <NativeView
      player={nativePlayers.get(player)}
      contentFit={fit}
      nativeControls={controls}
      allowsPictureInPicture={controls}
      fullscreenOptions={{ enable: controls }}
      surfaceType="textureView"
      onFirstFrameRender={onFirstFrame}
      style={style}
    />
  );
}
