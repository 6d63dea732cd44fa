import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { getNativeModule, onNativeEvent } from "../../../platform/nativeModules";
import type { LyricVideoDesign } from "./videoOptions";
import type { LyricDisplayWord } from "./words/displayWords";

export interface LyricImageInfo {
  /** This phone can make a video out of the picture. */
  canEncode: boolean;
  /** The video's size in pixels. */
  width: number;
  height: number;
}

/** Two new files, to be drawn over each other as one frame. The caller must delete them. */
export interface LyricStylePreview {
  backgroundUri: string;
  wordsUri: string;
}

export interface LyricStyleRequest extends LyricVideoDesign {
  /** Some words in the song's language; empty if they aren't known. */
  sampleText: string;
}

export interface LyricVideoRenderRequest extends LyricVideoDesign {
  /** A copy of the track on the phone. */
  audioUri: string;
  /** In time order. */
  words: readonly LyricDisplayWord[];
}

/** A job sends any number of "exporting" events, then exactly one of the others. */
export interface LyricVideoEvent {
  jobId: string;
  state: "exporting" | "completed" | "failed" | "cancelled";
  /** 0 to 100. */
  progress: number;
  /** The finished video's file. */
  uri: string;
  bytes: number;
  error: string;
}

interface RendererModule {
  previewImageAsync(picture: { imageUri: string }): Promise<LyricImageInfo>;
  previewStyleAsync(request: LyricStyleRequest): Promise<LyricStylePreview>;
  startAsync(request: LyricVideoRenderRequest): Promise<{ jobId: string }>;
  cancelAsync(jobId: string): Promise<{ cancelled: boolean }>;
}

let lookedUp: { module: Partial<RendererModule> | null } | null = null;

/** An older renderer may lack some methods. */
function renderer(): Partial<RendererModule> | null {
  lookedUp ??= { module: findRenderer() };
  return lookedUp.module;
}

function findRenderer(): RendererModule | null {
  try {
    return getNativeModule("SarvoLyricVideo");
  } catch {
    return null;
  }
}

const refusal = (message: string) => Promise.reject(new Error(message));

/** Without the renderer, the app offers no lyric videos. */
export function lyricVideoAvailable(): boolean {
  return renderer() !== null;
}

export async function previewLyricImageAsync(imageUri: string): Promise<LyricImageInfo> {
  return (
    renderer()?.previewImageAsync?.({ imageUri }) ?? refusal("هذا الإصدار لا يدعم مقاسات الصور التلقائية.")
  );
}

export async function previewLyricStyleAsync(request: LyricStyleRequest): Promise<LyricStylePreview> {
  return (
    renderer()?.previewStyleAsync?.(request) ?? refusal("هذه النسخة لا تدعم المعاينة الدقيقة؛ حدّث التطبيق.")
  );
}

/**
 * Resolves as soon as the job has an id. Its progress is only reported by events, and the first one may come before the
 * id.
 */
export async function startLyricVideoAsync(request: LyricVideoRenderRequest): Promise<{ jobId: string }> {
  return (
    renderer()?.startAsync?.(request) ?? refusal("تصدير الفيديو يحتاج إلى إصدار أندرويد أحدث من التطبيق.")
  );
}

export async function cancelLyricVideoAsync(jobId: string): Promise<{ cancelled: boolean }> {
  return renderer()?.cancelAsync?.(jobId) ?? { cancelled: false };
}

export function observeLyricVideo(listener: (event: LyricVideoEvent) => void): { remove(): void } {
  const remove = onNativeEvent(renderer() ?? {}, "onLyricVideo", (payload) => listener(readEvent(payload)));
  return { remove };
}

function readEvent(payload: unknown): LyricVideoEvent {
  const { jobId, state, progress, uri, bytes, error } = asRecord(payload);
  return {
    jobId: text(jobId),
    state: state as LyricVideoEvent["state"],
    progress: toNumber(progress),
    uri: text(uri),
    bytes: toNumber(bytes),
    error: text(error),
  };
}
