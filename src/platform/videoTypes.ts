import type { StyleProp, ViewStyle } from "react-native";

export type VideoStatus = "idle" | "loading" | "readyToPlay" | "error";

/** Plays one source at a time, with sound. Times are seconds. */
export interface VideoPlayer {
  /** Takes another address or a file of the app, not started. Rejects when there is no such file. */
  replace(uri: string): Promise<void>;
  play(): void;
  pause(): void;
  seek(time: number): void;
  /** 0 as long as it is not known. */
  duration(): number;
  /** Both give the function that stops the listening. */
  onStatus(listener: (status: VideoStatus) => void): () => void;
  /** Tells the time several times a second while it plays. */
  onTime(listener: (time: number) => void): () => void;
  /** The player is of no use after this. */
  release(): void;
}

export interface VideoPlayerOptions {
  loop?: boolean;
}

export interface VideoViewProps {
  player: VideoPlayer;
  /** Filling the view, or whole inside it. */
  fit: "cover" | "contain";
  /** The system's own controls, with full screen and picture in picture. */
  controls?: boolean;
  onFirstFrame?: () => void;
  style?: StyleProp<ViewStyle>;
}
