/*
 * Opens the system's pickers for pictures and documents and brings their results into one shape.
 * Both run inside duringOutsideDialog, so that coming back from a picker isn't taken for a return
 * of the user to the app.
 */
import { getDocumentAsync } from "expo-document-picker";
import * as ImagePicker from "expo-image-picker";
import { fileNameIn } from "./fileName";
import type { DocumentPickerOptions, ImagePickerOptions, PickedFile } from "./pickerTypes";
import { cacheFolder } from "./files";
import { duringOutsideDialog } from "./outsideDialogs";

export type { DocumentPickerOptions, ImagePickerOptions, PickedFile } from "./pickerTypes";

/** Contains the copies of picked documents until the app deletes them. */
export const pickedFilesFolder = cacheFolder && `${cacheFolder}DocumentPicker/`;

/** Returns an empty list if the user chose nothing. */
export async function pickImages({
  limit = 1,
  quality,
  squareCrop,
}: ImagePickerOptions): Promise<PickedFile[]> {
  // With a limit of 1, selecting several is switched off as well.
  const result = await duringOutsideDialog(
    ImagePicker.launchImageLibraryAsync({
      mediaTypes: "images",
      quality,
      allowsEditing: squareCrop,
      aspect: [1, 1],
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
    }),
  );
  return (result.assets ?? []).map(({ uri, fileName, mimeType, fileSize, width, height }) => ({
    uri,
    name: fileName ?? fileNameIn(uri),
    mimeType: mimeType ?? "image/jpeg",
    size: fileSize ?? 0,
    width,
    height,
  }));
}

/** Returns null if the user chose nothing. */
export async function pickDocument({
  types,
  copyToCache = true,
}: DocumentPickerOptions): Promise<PickedFile | null> {
  const result = await duringOutsideDialog(
    getDocumentAsync({ type: types, copyToCacheDirectory: copyToCache }),
  );
  const picked = result.assets?.[0];
  if (!picked) return null;
  // These defaults replace undefined only, not null.
  const { uri, name, mimeType = "application/octet-stream", size = 0 } = picked;
  return { uri, name, mimeType, size };
}
