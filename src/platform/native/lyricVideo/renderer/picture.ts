import type { GreyPicture } from "./calmPlace";
import type { Sides } from "./videoSides";
import { newCanvas, type Drawing } from "./newCanvas";

export interface Picture extends Sides {
  /** Draws the picture on a new canvas of that size. */
  draw(sides: Sides): Promise<Drawing>;
}

/** In pixels. Browsers decode a larger photo at a reduced size, but only for an `<img>`. */
const HUGE = 20_000_000;

/** Opens the picture, passes it to `work`, and frees its memory afterwards. */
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
  // Transparent parts would be black in a video.
  context.fillStyle = "#FFFFFF";
  context.fillRect(0, 0, sides.width, sides.height);
  context.imageSmoothingQuality = "high";
  if (image.naturalWidth * image.naturalHeight > HUGE) {
    context.drawImage(image, 0, 0, sides.width, sides.height);
    return drawing;
  }
  // Browsers keep the pixels of an `<img>`, 50 MB for an ordinary photo, long after it was removed. Those of a bitmap are
  // freed by `close`.
  const bitmap = await createImageBitmap(image);
  context.drawImage(bitmap, 0, 0, sides.width, sides.height);
  bitmap.close();
  return drawing;
}

/** The mean side, in pixels, of the small picture in which a calm place is looked for. */
const GREY_SIDE = 48;

/** The picture in shades of grey and reduced to `GREY_SIDE`, for finding a calm place. */
export function greyPicture({ canvas }: Drawing): GreyPicture {
  const scale = GREY_SIDE / Math.sqrt(canvas.width * canvas.height);
  const [width, height] = [Math.ceil(canvas.width * scale), Math.ceil(canvas.height * scale)];
  const { context } = newCanvas({ width, height });
  context.drawImage(canvas, 0, 0, width, height);
  const { data } = context.getImageData(0, 0, width, height);
  const shades = Array.from({ length: width * height }, (_, pixel) => {
    const [red = 0, green = 0, blue = 0] = data.subarray(pixel * 4, pixel * 4 + 3);
    return 0.21 * red + 0.72 * green + 0.07 * blue;
  });
  return { width, height, shades };
}
