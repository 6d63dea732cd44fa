import type { Ref } from "react";
import type { StyleProp, ViewStyle } from "react-native";

/** A word on the camera's picture. `x` and `y` are its centre, as fractions of width and height from the top left. */
export interface SeenWord {
  text: string;
  x: number;
  y: number;
}

export interface TextCameraHandle {
  /** Takes a picture and returns the lines of text on it. */
  readLines(): Promise<SeenWord[][]>;
}

export interface TextCameraProps {
  ref: Ref<TextCameraHandle>;
  /** Called when the camera shows a picture and can read, and again after each pause. */
  onReady: () => void;
  onFailure: () => void;
  /** Its width and height must be in the proportion 3:4. */
  style: StyleProp<ViewStyle>;
}

/** A permission that is "refused-for-good" can only be granted in the phone's settings. */
export type CameraAnswer = "granted" | "refused" | "refused-for-good";
