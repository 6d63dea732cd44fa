import type { Sides } from "./filmSides";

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

/** The places in the picture, by the ids of the look. The ones in front are preferred where all are equally calm. */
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

/** Of the picture's sides. */
const MARGIN = 0.06;
const COLUMN = { center: 1 - 2 * MARGIN, left: 0.54, right: 0.54 };
const HIGHEST_BLOCK = 0.42;

/** The largest block that words may fill at a place. */
export function roomFor({ side, level }: Place, { width, height }: Sides): Area {
  const column = width * COLUMN[side];
  const block = height * HIGHEST_BLOCK;
  return {
    x: { left: width * MARGIN, center: (width - column) / 2, right: width * (1 - MARGIN) - column }[side],
    y: { top: height * MARGIN, center: (height - block) / 2, bottom: height * (1 - MARGIN) - block }[level],
    width: column,
    height: block,
  };
}
