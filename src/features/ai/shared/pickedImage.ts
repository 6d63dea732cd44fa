import { text } from "../../../lib/text";
import type { PickedFile } from "../../../platform/pickers";

/** A picture from the phone's photo library, for an AI order. Unknown values are null. */
export interface PickedImage {
  uri: string;
  fileName: string;
  mimeType: string;
  width: number | null;
  height: number | null;
  /** Bytes. */
  fileSize: number | null;
}

/** The description that is sent to the server. */
export const describePicture = ({ fileName, mimeType, width, height, fileSize }: PickedImage) => ({
  fileName,
  mimeType,
  width,
  height,
  fileSize,
});

export function normalizePickedAsset({ uri, name, mimeType, width, height, size }: PickedFile): PickedImage {
  const fileName = text(name) || `ai_image_${Date.now()}.jpg`;
  return {
    uri: text(uri),
    fileName,
    mimeType: text(mimeType) || (/\.png$/i.test(fileName) ? "image/png" : "image/jpeg"),
    width: width || null,
    height: height || null,
    fileSize: size || null,
  };
}
