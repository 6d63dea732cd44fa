/** A picture out of the phone's photo library, for an AI order. What the phone doesn't tell is null. */
export interface PickedImage {
  uri: string;
  fileName: string;
  mimeType: string;
  width: number | null;
  height: number | null;
  /** Bytes. */
  fileSize: number | null;
}
