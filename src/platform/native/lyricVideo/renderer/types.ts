/** The design of a video. Its ids are stored by the app. */
export interface LyricLook {
  color: string;
  placement: string;
  font: string;
  size: string;
  effect: string;
  backdrop: string;
  watermark: boolean;
}

export interface LyricWord {
  word: string;
  /** Seconds from the song's start. */
  startS: number;
  endS: number;
  lineEnd: boolean;
}

/** The song's file. */
export interface SongFile {
  size: number;
  /** The bytes from `start` up to but not including `end`. */
  read(start: number, end: number): Promise<Uint8Array>;
}

export interface VideoOutput {
  /** Each piece is below 1 MB. A later piece may replace bytes of an earlier one. */
  write(piece: Uint8Array, position: number): Promise<void>;
}

export interface LyricVideo {
  picture: Blob;
  sound: SongFile;
  look: LyricLook;
  /** In time order. */
  words: readonly LyricWord[];
}

export interface VideoRun {
  signal: AbortSignal;
  /** From 0 to 1. */
  onProgress(fraction: number): void;
  output: VideoOutput;
}
