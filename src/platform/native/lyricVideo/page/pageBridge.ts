import type { FilmWord, LyricLook } from "../../lyricFilm";

/** What the page of the phone's browser engine can be asked to do. */
export type PageTask =
  | { kind: "probe" }
  | { kind: "style"; look: LyricLook; sampleText: string }
  | { kind: "film"; look: LyricLook; words: readonly FilmWord[] };

export type PageFile = "picture" | "song" | "background" | "words" | "film";

export interface PageOrder {
  id: number;
  task: PageTask;
  /** Names the picture, which the page keeps from one order to the next. */
  pictureUri: string;
  /** Bytes, of the files that the page reads. */
  sizes: Partial<Record<PageFile, number>>;
}

/** How the page reaches the app. Bytes cross as Base64, in pieces. */
export interface PageBridge {
  /** Resolves once there is something to do. */
  nextOrder(): Promise<PageOrder>;
  /** The bytes from `start` to before `end`. */
  read(id: number, file: PageFile, start: number, end: number): Promise<string>;
  write(id: number, file: PageFile, base64: string, position: number): Promise<void>;
  tellProgress(id: number, fraction: number): Promise<void>;
  finish(id: number, result: unknown): Promise<void>;
  fail(id: number, message: string): Promise<void>;
}

/** As Base64 below the 1 MB that a message between page and app may have. */
export const PIECE_BYTES = 600_000;
