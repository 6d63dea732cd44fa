import type { Sides } from "./videoSides";
import type { Area } from "./placements";

/**
 * A frame in the format of encoders (I420): a brightness for each pixel, and two colour values for every four pixels, in
 * the limited range of BT.709. If the encoder got the canvas itself, some players would show washed-out colours.
 */
export interface VideoPicture extends Sides {
  bytes: Uint8Array<ArrayBuffer>;
}

export function newVideoPicture({ width, height }: Sides): VideoPicture {
  return { width, height, bytes: new Uint8Array((width * height * 3) / 2) };
}

/** Writes the pixels of a canvas into an area. Its position and size must be even numbers. */
export function writePixels(picture: VideoPicture, pixels: Uint8ClampedArray, area: Area): void {
  const { bytes, width, height } = picture;
  const blueStart = width * height;
  const redStart = blueStart + blueStart / 4;
  for (let y = 0; y < area.height; y += 2) {
    for (let x = 0; x < area.width; x += 2) {
      let red = 0;
      let green = 0;
      let blue = 0;
      for (let corner = 0; corner < 4; corner += 1) {
        const [pixelX, pixelY] = [x + (corner & 1), y + (corner >> 1)];
        const from = (pixelY * area.width + pixelX) * 4;
        const [r, g, b] = [pixels[from]!, pixels[from + 1]!, pixels[from + 2]!];
        bytes[(area.y + pixelY) * width + area.x + pixelX] = 16.5 + 0.1826 * r + 0.6142 * g + 0.062 * b;
        red += r;
        green += g;
        blue += b;
      }
      const colour = (((area.y + y) / 2) * width) / 2 + (area.x + x) / 2;
      bytes[blueStart + colour] = 128.5 + (-0.1006 * red - 0.3386 * green + 0.4392 * blue) / 4;
      bytes[redStart + colour] = 128.5 + (0.4392 * red - 0.3989 * green - 0.0403 * blue) / 4;
    }
  }
}
