import type { Sides } from "./filmSides";

export interface Drawing {
  canvas: OffscreenCanvas;
  context: OffscreenCanvasRenderingContext2D;
}

/** A canvas in ordinary memory: its points are read again and again, which is slow from a graphics card. */
export function newCanvas({ width, height }: Sides): Drawing {
  const canvas = new OffscreenCanvas(Math.ceil(width), Math.ceil(height));
  const context = canvas.getContext("2d", { willReadFrequently: true });
  if (!context) throw new Error("This page has no canvas to draw on.");
  context.textRendering = "geometricPrecision";
  context.imageSmoothingQuality = "high";
  return { canvas, context };
}
