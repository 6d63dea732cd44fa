import type { Sides } from "./videoSides";
import { PLACES, roomFor, type Area, type Place } from "./placements";

/** A small picture in shades of grey, from 0 to 255, row by row. */
export interface GreyPicture extends Sides {
  shades: ArrayLike<number>;
}

/** The height of two rows, as a share of the picture's height. */
const USUAL_BLOCK = 0.2;
/** Added to every place's busyness, so that the choice among very calm places doesn't depend on small differences. */
const CALM = 10;
/** How many times calmer than the bottom another place must be. Faces are rarely at the bottom. */
const RELUCTANCE = { bottom: 1, top: 1.5, center: 2 };
const RELUCTANCE_ASIDE = 1.3;
/** Bright words are harder to read on a bright background. */
const WEIGHT_OF_BRIGHTNESS = 0.03;

/** The place with the fewest details, where words hide little and are easy to read. */
export function calmPlace(picture: GreyPicture): Place {
  // In an upright picture, a column at the side only has room for two words in a row.
  const isUpright = picture.height > picture.width;
  const places = Object.values(PLACES).filter(({ side }) => side === "center" || !isUpright);
  const ranked = places.map((place) => {
    const reluctance = RELUCTANCE[place.level] * (place.side === "center" ? 1 : RELUCTANCE_ASIDE);
    return { place, cost: (busyness(picture, roomFor(place, picture, USUAL_BLOCK)) + CALM) * reluctance };
  });
  return ranked.reduce((best, other) => (other.cost < best.cost ? other : best)).place;
}

/** The average difference between neighbouring pixels, plus a small part of their brightness. */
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
  const pixels = Math.max(1, (right - left) * (bottom - top));
  return (differences + brightness * WEIGHT_OF_BRIGHTNESS) / pixels;
}
