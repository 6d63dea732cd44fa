import type { PickedFile } from "../../../../platform/pickers";

const MIN_SIDE = 64;
const MAX_BYTES = 25 * 1024 * 1024;
const FRAME = { width: 300, height: 310, minSide: 60 };

/** Throws a text for the user if the picture can't be used. */
export function assertUsablePicture({ uri, size, width = 0, height = 0 }: PickedFile): void {
  const isUsable = uri.startsWith("file://") && Math.min(width, height) >= MIN_SIDE && size <= MAX_BYTES;
  if (!isUsable) throw new Error("الصورة غير صالحة أو تتجاوز الحد المسموح.");
}

/** The preview's size: in the picture's proportions, or 4 to 5 without one. */
export function previewFrame(imageWidth: number, imageHeight: number): { width: number; height: number } {
  const width = Math.max(1, imageWidth || 4);
  const height = Math.max(1, imageHeight || 5);
  const scale = Math.min(FRAME.width / width, FRAME.height / height);
  const side = (length: number) => Math.max(FRAME.minSide, Math.round(length * scale));
  return { width: side(width), height: side(height) };
}
