import type { Ref } from "react";
import type { StyleProp, ViewStyle } from "react-native";

/** A word on the camera's picture. Its middle lies at parts of the width and height, from the top left corner. */
export interface SeenWord {
  text: string;
  x: number;
  y: number;
}

export interface TextCameraHandle {
  /** Takes a picture and gives the lines of text on it. */
  readLines(): Promise<SeenWord[][]>;
}

export interface TextCameraProps {
  ref: Ref<TextCameraHandle>;
  /** It shows a picture and can read. Told again when it comes back after a pause. */
  onReady: () => void;
  onFailure: () => void;
  /** Three wide and four high. */
  style: StyleProp<ViewStyle>;
}

/** What was refused for good can be allowed in the phone's settings alone. */
export type CameraAnswer = "granted" | "refused" | "refused-for-good";
