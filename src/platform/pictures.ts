import { ImageManipulator, SaveFormat } from "expo-image-manipulator";

/** Writes the picture as a JPEG whose sides are no longer than that. The new file is the caller's to delete. */
export async function shrinkPicture(uri: string, longestSide: number): Promise<string> {
  const picture = await ImageManipulator.manipulate(uri).renderAsync();
  const side = Math.min(longestSide, Math.max(picture.width, picture.height));
  const size = picture.width > picture.height ? { width: side } : { height: side };
  const smaller = await ImageManipulator.manipulate(picture).resize(size).renderAsync();
  return (await smaller.saveAsync({ compress: 0.9, format: SaveFormat.JPEG })).uri;
}
