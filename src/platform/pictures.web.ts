import { CACHE, readFile, writeFile } from "./web/fileStore";

/** Writes the picture as a JPEG whose sides are no longer than that. The new file is the caller's to delete. */
export async function shrinkPicture(uri: string, longestSide: number): Promise<string> {
  const picture = await createImageBitmap(await readFile(uri));
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height));
  const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.round(picture.height * scale));
  canvas.getContext("2d")?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  const smaller = `${CACHE}${crypto.randomUUID()}.jpg`;
  await writeFile(smaller, await canvas.convertToBlob({ type: "image/jpeg", quality: 0.9 }));
  return smaller;
}
