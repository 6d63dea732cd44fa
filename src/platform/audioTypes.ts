/** Times are seconds. */
export interface AudioStatus {
  isLoaded: boolean;
  playing: boolean;
  isBuffering: boolean;
  /** 0 as long as it is not known. */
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

/** Plays one source at a time. It tells its status several times a second while it plays. */
export interface AudioPlayer {
  /** Takes another address or a file of the app, not started. Rejects when there is no such file. */
  replace(uri: string): Promise<void>;
  play(): void;
  pause(): void;
  seek(time: number): Promise<void>;
  /** Of the present source alone. */
  snapshot(): AudioStatus;
  subscribe(listener: () => void): () => void;
  /** Gives the source back; the player may take another one later. */
  release(): void;
}
