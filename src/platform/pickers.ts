import { getDocumentAsync } from "expo-document-picker";
import * as ImagePicker from "expo-image-picker";
import { fileNameIn } from "./fileName";
import type { DocumentPickerOptions, ImagePickerOptions, PickedFile } from "./pickerTypes";
import { cacheFolder } from "./files";
import { duringOutsideDialog } from "./outsideDialogs";

export type { DocumentPickerOptions, ImagePickerOptions, PickedFile } from "./pickerTypes";

/** Where the copies of picked documents lie until somebody deletes them. */
export const pickedFilesFolder = cacheFolder && `${cacheFolder}DocumentPicker/`;

/** Gives an empty list when the user chose nothing. */
export async function pickImages({
  limit = 1,
  quality,
  squareCrop,
}: ImagePickerOptions): Promise<PickedFile[]> {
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

/** Gives null when the user chose nothing. */
export async function pickDocument({
  types,
  copyToCache = true,
}: DocumentPickerOptions): Promise<PickedFile | null> {
  const result = await duringOutsideDialog(
    getDocumentAsync({ type: types, copyToCacheDirectory: copyToCache }),
  );
  const picked = result.assets?.[0];
  if (!picked) return null;
  const { uri, name, mimeType = "application/octet-stream", size = 0 } = picked;
  return { uri, name, mimeType, size };
}
