import type { LyricWord, LyricLook } from "../renderer";

/** The tasks that the hidden web page can do. */
export type PageTask =
  | { kind: "probe" }
  | { kind: "style"; look: LyricLook; sampleText: string }
  | { kind: "video"; look: LyricLook; words: readonly LyricWord[] };

export type PageFile = "picture" | "song" | "background" | "words" | "video";

export interface PageOrder {
  id: number;
  task: PageTask;
  /** Identifies the picture, which the page keeps for the next order. */
  pictureUri: string;
  /** The sizes of the files that the page reads, in bytes. */
  sizes: Partial<Record<PageFile, number>>;
}

/** The functions that the page can call in the app. Bytes are passed in pieces, as Base64. */
export interface PageBridge {
  /** Resolves once there is something to do. */
  nextOrder(): Promise<PageOrder>;
  /** The bytes from `start` up to but not including `end`. */
  read(id: number, file: PageFile, start: number, end: number): Promise<string>;
  write(id: number, file: PageFile, base64: string, position: number): Promise<void>;
  reportProgress(id: number, fraction: number): Promise<void>;
  finish(id: number, result: unknown): Promise<void>;
  fail(id: number, message: string): Promise<void>;
}

/** In Base64, this stays below 1 MB, the maximum for a message between page and app. */
export const PIECE_BYTES = 600_000;
