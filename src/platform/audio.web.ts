/*
 * Plays sounds through an HTML audio element and offers its state as a store. `replace` creates a
 * new element for each source, and the events listed below copy the element's state into the store
 * through `statusOf`. The variable `release` holds the cleanup of the current source, and does
 * nothing while there is none.
 */
import { createLatestOnly } from "../lib/latestOnly";
import { createStore } from "../lib/store";
import { SILENT, type AudioPlayer } from "./audioTypes";
import { displayUri, releaseDisplayUri } from "./files";

export type { AudioPlayer, AudioStatus } from "./audioTypes";

const EVENTS = [
  "loadstart",
  "loadeddata",
  "canplay",
  "durationchange",
  "play",
  "playing",
  "pause",
  "waiting",
  "seeked",
  "timeupdate",
  "ended",
  "error",
];

export function createAudioPlayer(): AudioPlayer {
  const status = createStore(SILENT);
  let release = () => {};
  let element: HTMLAudioElement | null = null;
  const sources = createLatestOnly();

  return {
    snapshot: status.snapshot,
    subscribe: status.subscribe,
    async replace(uri) {
      release();
      const isNewest = sources.start();
      const address = await displayUri(uri);
      // Another `replace` or a `release` may have come during the wait. This address then belongs
      // to no element, so it is given back here.
      if (!isNewest()) {
        releaseDisplayUri(address);
        return;
      }
      const audio = new Audio(address);
      element = audio;
      const listening = new AbortController();
      const updateStatus = () => status.update(statusOf(audio));
      for (const event of EVENTS) audio.addEventListener(event, updateStatus, { signal: listening.signal });
      release = () => {
        release = () => {};
        element = null;
        // The listeners go first, so that events from the pause and the reload below can't
        // overwrite `SILENT`.
        listening.abort();
        audio.pause();
        audio.removeAttribute("src");
        // Without this, the browser would continue to load the file.
        audio.load();
        releaseDisplayUri(address);
        status.update(SILENT);
      };
    },
    play() {
      // If the browser refuses to play, the status says so: `playing` is false. A broken source has its own event.
      element?.play().catch(() => undefined);
    },
    pause: () => element?.pause(),
    async seek(time) {
      if (element) element.currentTime = time;
    },
    release() {
      // A `replace` that still waits for its address has no cleanup yet. Starting a newer turn
      // makes it give up.
      sources.start();
      release();
    },
  };
}

/**
 * An unknown duration is NaN and that of an endless stream is Infinity; both become 0. A sound
 * that plays with data for the current moment only counts as loaded and as buffering.
 */
function statusOf(audio: HTMLAudioElement) {
  const { paused, ended, readyState, duration, currentTime, error } = audio;
  return {
    isLoaded: readyState >= HTMLMediaElement.HAVE_CURRENT_DATA,
    playing: !paused && !ended,
    isBuffering: !paused && !ended && !error && readyState < HTMLMediaElement.HAVE_FUTURE_DATA,
    duration: Number.isFinite(duration) ? duration : 0,
    currentTime,
    error: error ? error.message || "MEDIA_ERROR" : "",
  };
}
