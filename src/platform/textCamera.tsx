import { Camera, CameraView } from "expo-camera";
import { recognizeText } from "expo-mlkit-ocr";
import { useEffect, useImperativeHandle, useRef } from "react";
import { asRecord } from "../lib/values";
import { cacheFolder, deleteFile } from "./files";
import { duringOutsideDialog } from "./outsideDialogs";
import type { CameraAnswer, SeenWord, TextCameraProps } from "./textCameraTypes";

export type { CameraAnswer, SeenWord, TextCameraHandle } from "./textCameraTypes";

/** expo-camera writes its pictures here. */
const picturesFolder = `${cacheFolder}Camera/`;

export async function isCameraAllowed(): Promise<boolean> {
  return (await Camera.getCameraPermissionsAsync()).granted;
}

export async function requestCamera(): Promise<CameraAnswer> {
  const { granted, canAskAgain } = await duringOutsideDialog(Camera.requestCameraPermissionsAsync());
  if (granted) return "granted";
  return canAskAgain ? "refused" : "refused-for-good";
}

/** The camera's live picture, from which text can be read. Nothing that it sees is kept or leaves the phone. */
export function TextCamera({ ref, onReady, onFailure, style }: TextCameraProps) {
  const camera = useRef<CameraView>(null);

  useEffect(() => {
    // The last camera may have left a picture that was taken while it closed.
    deleteFile(picturesFolder).catch(() => undefined);
  }, []);
  useImperativeHandle(ref, () => ({ readLines: () => readLines(camera.current) }));

  return (
    <CameraView
      ref={camera}
      ratio="4:3"
      pictureSize="1280x960"
      animateShutter={false}
      onCameraReady={onReady}
      onMountError={onFailure}
      style={style}
    />
  );
}

async function readLines(camera: CameraView | null): Promise<SeenWord[][]> {
  // Processing would take seconds on a cheap phone.
  const picture = await camera?.takePictureAsync({ skipProcessing: true, shutterSound: false, exif: true });
  if (!picture) return [];
  try {
    const { blocks } = await recognizeText(picture.uri);
    const { width, height } = uprightSize(picture);
    return blocks
      .flatMap(({ lines }) => lines)
      .map(({ elements }) =>
        elements.map(({ text, boundingBox: box }) => ({
          text,
          x: (box.x + box.width / 2) / width,
          y: (box.y + box.height / 2) / height,
        })),
      );
  } finally {
    await deleteFile(picture.uri).catch(() => undefined);
  }
}

/** The size of the picture as it was held, in which text is found. An unprocessed picture has the sensor's size. */
function uprightSize({ width, height, exif }: { width: number; height: number; exif?: unknown }) {
  const isOnItsSide = Number(asRecord(exif).Orientation) >= 5;
  return isOnItsSide ? { width: height, height: width } : { width, height };
}
