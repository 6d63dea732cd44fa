import type { PickedImage } from "../../shared/pickedImage";

/** Puts the picked picture into the slot, or at the end if the slot is empty. Without a slot, replaces all pictures. */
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
