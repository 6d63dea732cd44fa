export interface PickedFile {
  uri: string;
  name: string;
  mimeType: string;
  /** Bytes; 0 if unknown. */
  size: number;
  width?: number;
  height?: number;
}

export interface ImagePickerOptions {
  /** How many pictures may be chosen; one when absent. */
  limit?: number;
  /** 0 to 1. */
  quality?: number;
  /** Lets the user cut one picture to a square. */
  squareCrop?: boolean;
}

export interface DocumentPickerOptions {
  /** MIME types; "audio/*" takes every kind of sound. */
  types: string[];
  /** Makes a copy that can be read at once; true when absent. */
  copyToCache?: boolean;
}
