import type { Sides } from "./videoSides";

export type Side = "left" | "center" | "right";

export interface Place {
  side: Side;
  level: "top" | "center" | "bottom";
}

export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The places in the picture. The keys are the look's ids. */
export const PLACES: Readonly<Record<string, Place>> = {
  bottom: { side: "center", level: "bottom" },
  top: { side: "center", level: "top" },
  center: { side: "center", level: "center" },
  rightBottom: { side: "right", level: "bottom" },
  leftBottom: { side: "left", level: "bottom" },
  rightTop: { side: "right", level: "top" },
  leftTop: { side: "left", level: "top" },
  rightCenter: { side: "right", level: "center" },
  leftCenter: { side: "left", level: "center" },
};

/** All of these are shares of the picture's sides. */
const BESIDE = 0.03;
const ABOVE = 0.06;
const COLUMN = { center: 1 - 2 * BESIDE, left: 0.6, right: 0.6 };
const MAX_BLOCK = 0.42;

/** The area that the words and their backdrop may fill at a place. */
export function roomFor({ side, level }: Place, { width, height }: Sides, maxBlock = MAX_BLOCK): Area {
  const column = width * COLUMN[side];
  const block = height * maxBlock;
  return {
    x: { left: width * BESIDE, center: (width - column) / 2, right: width * (1 - BESIDE) - column }[side],
    y: { top: height * ABOVE, center: (height - block) / 2, bottom: height * (1 - ABOVE) - block }[level],
    width: column,
    height: block,
  };
}
