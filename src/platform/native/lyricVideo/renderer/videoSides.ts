export interface Sides {
  width: number;
  height: number;
}

/** The maximum sides of a phone's encoder. Both must also be multiples of `BLOCK`. */
export interface SideLimits {
  long: number;
  short: number;
}

const BLOCK = 16;
/** A smaller picture is enlarged to this length, so that the words on it are sharp. */
const MIN_LONG_SIDE = 960;

/** The size of the video: nearly as large as the picture and the limits allow, with the picture's proportions. */
export function videoSides(picture: Sides, limits: SideLimits): Sides {
  const long = Math.max(picture.width, picture.height);
  const short = Math.min(picture.width, picture.height);
  const scale = Math.min(limits.long / long, limits.short / short, Math.max(1, MIN_LONG_SIDE / long));
  const longest = Math.max(BLOCK, Math.floor((long * scale) / BLOCK) * BLOCK);

  // Whole blocks rarely match the picture's proportions, so the best match among the largest sizes is used.
  const sizes = Array.from({ length: 12 }, (_, step) => longest - step * BLOCK)
    .filter((side) => side > longest * 0.85)
    .map((side) => {
      const other = Math.max(BLOCK, Math.round((side * short) / long / BLOCK) * BLOCK);
      return { long: side, short: Math.min(other, Math.floor(limits.short / BLOCK) * BLOCK) };
    });
  const distortion = (size: SideLimits) => Math.abs(Math.log((size.long * short) / (size.short * long)));
  const best = sizes.reduce((nearest, size) =>
    distortion(size) < distortion(nearest) - 0.001 ? size : nearest,
  );
  return picture.width >= picture.height
    ? { width: best.long, height: best.short }
    : { width: best.short, height: best.long };
}
