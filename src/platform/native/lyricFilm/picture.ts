import type { GreyPicture } from "./calmPlace";
import type { Sides } from "./filmSides";
import { newCanvas, type Drawing } from "./newCanvas";

export interface Picture extends Sides {
  /** Fills the sides. */
  draw(sides: Sides): Drawing;
}

/**
 * Lends a picture to `work`. It stays an element of the page: drawn small, that takes a fraction of the memory which a
 * large photo needs as a bitmap.
 */
export async function withPicture<T>(file: Blob, work: (picture: Picture) => T | Promise<T>): Promise<T> {
  const address = URL.createObjectURL(file);
  const image = new Image();
  try {
    await new Promise((resolve, reject) => {
      image.onload = resolve;
      image.onerror = () => reject(new Error("تعذر فتح الصورة. اختر صورة أخرى."));
      image.src = address;
    });
    return await work({
      width: image.naturalWidth,
      height: image.naturalHeight,
      draw(sides) {
        const drawing = newCanvas(sides, true);
        // What is transparent would turn black in a film.
        drawing.context.fillStyle = "#FFFFFF";
        drawing.context.fillRect(0, 0, sides.width, sides.height);
        drawing.context.imageSmoothingQuality = "high";
        drawing.context.drawImage(image, 0, 0, sides.width, sides.height);
        return drawing;
      },
    });
  } finally {
    image.removeAttribute("src");
    URL.revokeObjectURL(address);
  }
}

const GREY_SIDE = 48;

/** What is needed to find a calm place in it. */
export function greyPicture({ canvas }: Drawing): GreyPicture {
  const { context } = newCanvas({ width: GREY_SIDE, height: GREY_SIDE });
  context.drawImage(canvas, 0, 0, GREY_SIDE, GREY_SIDE);
  const { data } = context.getImageData(0, 0, GREY_SIDE, GREY_SIDE);
  const shades = Array.from({ length: GREY_SIDE * GREY_SIDE }, (_, point) => {
    const [red = 0, green = 0, blue = 0] = data.subarray(point * 4, point * 4 + 3);
    return 0.21 * red + 0.72 * green + 0.07 * blue;
  });
  return { width: GREY_SIDE, height: GREY_SIDE, shades };
}
