import type { Sides } from "./videoSides";

export interface Drawing {
  canvas: OffscreenCanvas;
  context: OffscreenCanvasRenderingContext2D;
}

/**
 * A canvas in ordinary memory, as its pixels are read again and again, which is slow from a graphics card. Reading is
 * much faster if the canvas is `opaque`.
 */
export function newCanvas({ width, height }: Sides, opaque = false): Drawing {
  const canvas = new OffscreenCanvas(Math.ceil(width), Math.ceil(height));
  const context = canvas.getContext("2d", { willReadFrequently: true, alpha: !opaque });
  if (!context) throw new Error("This page has no canvas to draw on.");
  context.textRendering = "geometricPrecision";
  return { canvas, context };
}
