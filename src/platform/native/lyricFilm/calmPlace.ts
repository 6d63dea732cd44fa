import type { Sides } from "./filmSides";
import { PLACES, roomFor, type Area, type Place } from "./placements";

/** A small picture in shades of grey, from 0 to 255, row by row. */
export interface GreyPicture extends Sides {
  shades: ArrayLike<number>;
}

/** Of the picture's height: what two rows take. */
const USUAL_BLOCK = 0.2;
/** Any place is calm enough that hardly exceeds it. */
const CALM = 10;
/** So many times calmer than the usual place must another one be: faces are rarely at the bottom. */
const RELUCTANCE = { bottom: 1, top: 1.5, center: 2 };
const RELUCTANCE_ASIDE = 1.3;
/** Bright ground takes more from bright words than dark ground does. */
const WEIGHT_OF_BRIGHTNESS = 0.03;

/** The place where the picture shows the least, so that words cover nothing and can be read. */
export function calmPlace(picture: GreyPicture): Place {
  // A column beside the middle of an upright picture holds two words in a row.
  const isUpright = picture.height > picture.width;
  const places = Object.values(PLACES).filter(({ side }) => side === "center" || !isUpright);
  const ranked = places.map((place) => {
    const reluctance = RELUCTANCE[place.level] * (place.side === "center" ? 1 : RELUCTANCE_ASIDE);
    return { place, cost: (busyness(picture, roomFor(place, picture, USUAL_BLOCK)) + CALM) * reluctance };
  });
  return ranked.reduce((best, other) => (other.cost < best.cost ? other : best)).place;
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
