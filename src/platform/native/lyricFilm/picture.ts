import type { GreyPicture } from "./calmPlace";
import type { Sides } from "./filmSides";
import { newCanvas, type Drawing } from "./newCanvas";

export interface Picture extends Sides {
  /** Fills the sides. */
  draw(sides: Sides): Promise<Drawing>;
}

/** From here on, browsers decode a photo smaller than it is, but only for an element of the page. */
const HUGE = 20_000_000;

/** Lends a picture to `work`. */
export async function withPicture<T>(file: Blob, work: (picture: Picture) => Promise<T>): Promise<T> {
  const address = URL.createObjectURL(file);
  const image = new Image();
  try {
    await new Promise((resolve, reject) => {
      image.onload = resolve;
      image.onerror = () => reject(new Error("تعذر فتح الصورة. اختر صورة أخرى."));
      image.src = address;
    });
    const { naturalWidth: width, naturalHeight: height } = image;
    return await work({ width, height, draw: (sides) => drawImage(image, sides) });
  } finally {
    image.removeAttribute("src");
    URL.revokeObjectURL(address);
  }
}

async function drawImage(image: HTMLImageElement, sides: Sides): Promise<Drawing> {
  const drawing = newCanvas(sides, true);
  const { context } = drawing;
  // What is transparent would turn black in a film.
  context.fillStyle = "#FFFFFF";
  context.fillRect(0, 0, sides.width, sides.height);
  context.imageSmoothingQuality = "high";
  if (image.naturalWidth * image.naturalHeight > HUGE) {
    context.drawImage(image, 0, 0, sides.width, sides.height);
    return drawing;
  }
  // Browsers keep an element's points, 50 MB of an ordinary photo, long after it has gone; those of a bitmap end here.
  const bitmap = await createImageBitmap(image);
  context.drawImage(bitmap, 0, 0, sides.width, sides.height);
  bitmap.close();
  return drawing;
}

/** The middle side of the picture in which a calm place is looked for. */
const GREY_SIDE = 48;

/** What is needed to find a calm place in it. */
export function greyPicture({ canvas }: Drawing): GreyPicture {
  const scale = GREY_SIDE / Math.sqrt(canvas.width * canvas.height);
  const [width, height] = [Math.ceil(canvas.width * scale), Math.ceil(canvas.height * scale)];
  const { context } = newCanvas({ width, height });
  context.drawImage(canvas, 0, 0, width, height);
  const { data } = context.getImageData(0, 0, width, height);
  const shades = Array.from({ length: width * height }, (_, point) => {
    const [red = 0, green = 0, blue = 0] = data.subarray(point * 4, point * 4 + 3);
    return 0.21 * red + 0.72 * green + 0.07 * blue;
  });
  return { width, height, shades };
}
