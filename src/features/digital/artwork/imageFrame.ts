/*
 * Reads the width and height of an entry's picture, each side by itself, so that one unusable
 * value does not cost the other.
 */
import { firstNonEmpty, asRecord } from "../../../lib/values";

/** The default frame of a catalogue picture. */
export const DIGITAL_IMAGE_FRAME = Object.freeze({ width: 512, height: 512 });

/** Catalogue pictures fill their box exactly. */
export const DIGITAL_IMAGE_RESIZE_MODE = "stretch";

export function getItemImageFrame(item: object | null | undefined): { width: number; height: number } {
  const frame = asRecord(asRecord(item).imageFrame);
  const side = (name: keyof typeof DIGITAL_IMAGE_FRAME) => {
    const length = Number(firstNonEmpty(frame[name], DIGITAL_IMAGE_FRAME[name]));
    // "300" gives 300, while 0, -5, "wide" (NaN) and Infinity give 512.
    return Number.isFinite(length) && length > 0 ? length : DIGITAL_IMAGE_FRAME[name];
  };
  return { width: side("width"), height: side("height") };
}
