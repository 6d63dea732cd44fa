/*
 * Implements VideoPlayer on an HTML video element that exists apart from any view.
 * createVideoPlayer makes the element and notes it in a WeakMap; VideoView moves it into its own
 * box while mounted and takes it out again without releasing it. An element has one place in the
 * page, so a second view of the same player takes it from the first.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { View } from "react-native";
import { displayUri, releaseDisplayUri } from "./files";
import type { VideoPlayer, VideoPlayerOptions, VideoStatus, VideoViewProps } from "./videoTypes";

export type { VideoPlayer, VideoStatus } from "./videoTypes";

const STATUS_BY_EVENT: Readonly<Record<string, VideoStatus>> = {
  loadstart: "loading",
  waiting: "loading",
  canplay: "readyToPlay",
  error: "error",
};

const elements = new WeakMap<VideoPlayer, HTMLVideoElement>();

export function createVideoPlayer({ loop = false }: VideoPlayerOptions = {}): VideoPlayer {
  const element = document.createElement("video");
  Object.assign(element, { loop, playsInline: true, preload: "auto" });
  // Aborting removes each listener added through `listen`, and also tells a `replace` that is
  // still waiting that the player was released.
  const listening = new AbortController();
  let shown = "";

  function listen(event: string, listener: () => void): () => void {
    element.addEventListener(event, listener, { signal: listening.signal });
    return () => element.removeEventListener(event, listener);
  }

  const player: VideoPlayer = {
    async replace(uri) {
      // The old address is given up only after the new one is ready, so a rejection leaves the
      // current video in place.
      const address = await displayUri(uri);
      releaseDisplayUri(shown);
      shown = address;
      // `release` ran during the wait and knew only the old address, so the new one must be
      // released here.
      if (listening.signal.aborted) releaseDisplayUri(address);
      else element.src = address;
    },
    play() {
      // If the browser refuses to play, the user sees that the video isn't moving. A broken source has its own event.
      element.play().catch(() => undefined);
    },
    pause: () => element.pause(),
    seek(time) {
      element.currentTime = time;
    },
    // The element's duration is NaN until its metadata has loaded, and NaN || 0 is 0.
    duration: () => element.duration || 0,
    onStatus(listener) {
      const stops = Object.entries(STATUS_BY_EVENT).map(([event, status]) =>
        listen(event, () => listener(status)),
      );
      return () => stops.forEach((stop) => stop());
    },
    onTime: (listener) => listen("timeupdate", () => listener(element.currentTime)),
    release() {
      listening.abort();
      // load() without a source makes the element drop its media; after that nothing needs the
      // address.
      element.removeAttribute("src");
      element.load();
      releaseDisplayUri(shown);
    },
  };
  elements.set(player, element);
  return player;
}

export function VideoView({ player, fit, controls = false, onFirstFrame, style }: VideoViewProps) {
  const box = useRef<View>(null);
  // Reads the latest callback, so a new onFirstFrame doesn't make the effect below take the
  // element out and put it back.
  const reportFirstFrame = useEffectEvent(() => onFirstFrame?.());

  useEffect(() => {
    const element = elements.get(player);
    if (!element) return undefined;
    element.addEventListener("loadeddata", reportFirstFrame);
    (box.current as unknown as HTMLElement).append(element);
    return () => {
      element.removeEventListener("loadeddata", reportFirstFrame);
      element.remove();
    };
  }, [player]);

  // Kept apart from the effect above because a browser pauses a video that leaves the page; new
  // controls or a new fit only restyle it.
  useEffect(() => {
    const element = elements.get(player);
    if (!element) return;
    Object.assign(element, { controls, disablePictureInPicture: !controls });
    Object.assign(element.style, { width: "100%", height: "100%", objectFit: fit });
  }, [player, controls, fit]);

  return <View ref={box} style={style} />;
}
