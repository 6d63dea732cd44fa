/*
 * Lets the user choose files in the browser and stores a copy of each in the file store, so that
 * callers get an address as on the phone. Pictures are decoded first to learn their size and, if
 * asked, cut to a square.
 */
import type { DocumentPickerOptions, ImagePickerOptions, PickedFile } from "./pickerTypes";
import { chooseFiles } from "./web/chooseFiles";
import { CACHE, createFolder, writeFile } from "./web/fileStore";

export type { DocumentPickerOptions, ImagePickerOptions, PickedFile } from "./pickerTypes";

/** Contains the copies of picked files until the app deletes them. */
export const pickedFilesFolder = `${CACHE}picked/`;

async function keepCopy(content: Blob, name: string): Promise<PickedFile> {
  // A folder of its own lets each file keep its name without overwriting another of the same name.
  const folder = `${pickedFilesFolder}${crypto.randomUUID()}/`;
  await createFolder(folder);
  await writeFile(folder + name, content);
  return { uri: folder + name, name, mimeType: content.type, size: content.size };
}

async function keepPicture(file: File, { quality, squareCrop }: ImagePickerOptions): Promise<PickedFile> {
  const picture = await createImageBitmap(file);
  if (!squareCrop) {
    return { ...(await keepCopy(file, file.name)), width: picture.width, height: picture.height };
  }
  const side = Math.min(picture.width, picture.height);
  const canvas = new OffscreenCanvas(side, side);
  // Negative offsets centre the cut: for 400 by 300, side is 300 and x is -50, so 50 pixels go on
  // the left and on the right.
  canvas.getContext("2d")?.drawImage(picture, (side - picture.width) / 2, (side - picture.height) / 2);
  const square = await canvas.convertToBlob({ type: "image/jpeg", quality });
  return { ...(await keepCopy(square, file.name)), width: side, height: side };
}

/** Returns an empty list if the user chose nothing. */
export async function pickImages(options: ImagePickerOptions): Promise<PickedFile[]> {
  const { limit = 1 } = options;
  const files = await chooseFiles("image/*", limit > 1);
  // The chooser only knows one or several, so the limit is applied here: of five files with a
  // limit of 3, the first three stay.
  return Promise.all(files.slice(0, limit).map((file) => keepPicture(file, options)));
}

/** Returns null if the user chose nothing. */
export async function pickDocument({ types }: DocumentPickerOptions): Promise<PickedFile | null> {
  const [file] = await chooseFiles(types.join(","), false);
  return file ? keepCopy(file, file.name) : null;
}
