import type { Sides } from "./filmSides";
import { PLACES, roomFor, type Area, type Place } from "./placements";

/** A small picture in shades of grey, from 0 to 255, row by row. */
export interface GreyPicture extends Sides {
  shades: ArrayLike<number>;
}

/** How much busier a place may be than one that stands behind it in the list. */
const PREFERENCE = 1;
/** Bright ground takes more from bright words than dark ground does. */
const WEIGHT_OF_BRIGHTNESS = 0.03;

/** The place where the picture shows the least, so that words cover nothing and can be read. */
export function calmPlace(picture: GreyPicture): Place {
  const ranked = Object.values(PLACES).map((place, index) => ({
    place,
    busyness: busyness(picture, roomFor(place, picture)) + index * PREFERENCE,
  }));
  return ranked.reduce((calmest, other) => (other.busyness < calmest.busyness ? other : calmest)).place;
}

/** How much neighbouring points differ, on average, and a little of how bright they are. */
function busyness({ shades, width }: GreyPicture, area: Area): number {
  const [left, top] = [Math.round(area.x), Math.round(area.y)];
  const [right, bottom] = [Math.round(area.x + area.width), Math.round(area.y + area.height)];
  let differences = 0;
  let brightness = 0;
  for (let y = top; y < bottom; y += 1) {
    for (let x = left; x < right; x += 1) {
      const at = y * width + x;
      const shade = shades[at] ?? 0;
      differences +=
        Math.abs(shade - (shades[at + 1] ?? shade)) + Math.abs(shade - (shades[at + width] ?? shade));
      brightness += shade;
    }
  }
  const points = Math.max(1, (right - left) * (bottom - top));
  return (differences + brightness * WEIGHT_OF_BRIGHTNESS) / points;
}
