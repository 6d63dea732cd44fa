/** Times are seconds. */
export interface AudioStatus {
  isLoaded: boolean;
  playing: boolean;
  isBuffering: boolean;
  /** 0 until it is known. */
  duration: number;
  currentTime: number;
  /** Empty when the source plays or may still play. */
  error: string;
}

export const SILENT: AudioStatus = {
  isLoaded: false,
  playing: false,
  isBuffering: false,
  duration: 0,
  currentTime: 0,
  error: "",
};

/** Plays one source at a time. Its status changes several times a second while it plays. */
export interface AudioPlayer {
  /** Loads a web address or a file of the app, without starting it. Rejects if there is no such file. */
  replace(uri: string): Promise<void>;
  play(): void;
  pause(): void;
  seek(time: number): Promise<void>;
  /** The status of the current source. */
  snapshot(): AudioStatus;
  subscribe(listener: () => void): () => void;
  /** Unloads the source. `replace` can load another one later. */
  release(): void;
}
