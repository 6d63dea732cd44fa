/**
 * The formats and the result of shrinkPicture on both platforms.
 */
export type PictureFormat = "jpeg" | "png" | "webp";

export interface ShrunkPicture {
  uri: string;
  width: number;
  height: number;
}
