import type { StyleProp, ViewStyle } from "react-native";

export type VideoStatus = "idle" | "loading" | "readyToPlay" | "error";

/** Plays one source at a time, with sound. Times are seconds. */
export interface VideoPlayer {
  /** Loads a web address or a file of the app, without starting it. Rejects if there is no such file. */
  replace(uri: string): Promise<void>;
  play(): void;
  pause(): void;
  seek(time: number): void;
  /** 0 until it is known. */
  duration(): number;
  /** Returns the unsubscribe function, like `onTime`. */
  onStatus(listener: (status: VideoStatus) => void): () => void;
  /** Calls the listener with the time, several times a second while the video plays. */
  onTime(listener: (time: number) => void): () => void;
  /** The player can't be used afterwards. */
  release(): void;
}

export interface VideoPlayerOptions {
  loop?: boolean;
}

export interface VideoViewProps {
  player: VideoPlayer;
  /** "cover" fills the view, "contain" shows the whole video inside it. */
  fit: "cover" | "contain";
  /** The system's own controls, with full screen and picture in picture. */
  controls?: boolean;
  onFirstFrame?: () => void;
  style?: StyleProp<ViewStyle>;
}
