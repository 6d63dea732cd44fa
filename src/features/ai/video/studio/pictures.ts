import type { PickedImage } from "../../shared/pickedImage";

/** Without a slot, the picked pictures replace all others. One for a slot beyond the last picture is added at the end. */
export function withPictures(
  images: readonly PickedImage[],
  picked: readonly PickedImage[],
  max: number,
  slot?: number,
): PickedImage[] {
  if (slot === undefined) return picked.slice(0, max);
  const kept = images.slice(0, max);
  kept.splice(Math.min(slot, kept.length), 1, ...picked.slice(0, 1));
  return kept.slice(0, max);
}
