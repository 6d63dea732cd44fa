/*
 * Checks the phone's `TextCamera` with a prepared picture and a prepared result of the text
 * recognition. `openCamera` renders the component and then writes the picture's file, so that the
 * tests can see whether `readLines` deletes it. Each test sets both mocks before it reads.
 */
import { act, render } from "@testing-library/react";
import { createRef } from "react";
import { cacheFolder, fileInfo, makeFolder, writeText } from "./files";
import type { TextCameraHandle } from "./textCamera";

// The results of expo-camera and expo-mlkit-ocr.
const mockTakePicture = jest.fn();
const mockRecognize = jest.fn();

jest.mock("expo-camera", () => {
  const { useImperativeHandle } = jest.requireActual<typeof import("react")>("react");
  return {
    CameraView: function CameraView({ ref }: { ref: React.Ref<unknown> }) {
      // `TextCamera` takes its pictures through the ref, so the replacement must offer the method
      // there.
      useImperativeHandle(ref, () => ({ takePictureAsync: mockTakePicture }));
      return null;
    },
  };
});
jest.mock("expo-mlkit-ocr", () => ({ recognizeText: (uri: string) => mockRecognize(uri) }));

// The phone's version. Without the file extension, tests get the browser's.
const { TextCamera } = jest.requireActual<typeof import("./textCamera")>("./textCamera.tsx");

const picture = `${cacheFolder}Camera/picture.jpg`;

async function openCamera(): Promise<TextCameraHandle> {
  const camera = createRef<TextCameraHandle>();
  render(<TextCamera ref={camera} onReady={jest.fn()} onFailure={jest.fn()} style={null} />);
  // When it appears, the component deletes the whole folder of pictures. This gives the deletion
  // time to run before the folder and the picture are written below.
  await act(async () => undefined);
  await makeFolder(`${cacheFolder}Camera/`);
  await writeText(picture, "jpeg");
  return camera.current!;
}

test("returns positions in the picture as the phone was held, and deletes the picture", async () => {
  const camera = await openCamera();
  // In a phone that is held upright, the sensor is rotated by 90 degrees.
  mockTakePicture.mockResolvedValue({ uri: picture, width: 1280, height: 960, exif: { Orientation: 6 } });
  // Orientation 6 swaps the sides, so the upright picture is 960 wide and 1280 high. The centre of
  // the box is at (380 + 100) / 960 = 0.5 and (620 + 20) / 1280 = 0.5.
  const word = { text: "771234567", boundingBox: { x: 380, y: 620, width: 200, height: 40 } };
  mockRecognize.mockResolvedValue({ text: "", blocks: [{ lines: [{ elements: [word] }] }] });

  expect(await camera.readLines()).toEqual([[{ text: "771234567", x: 0.5, y: 0.5 }]]);
  expect(mockTakePicture).toHaveBeenCalledWith(expect.objectContaining({ shutterSound: false }));
  expect((await fileInfo(picture)).exists).toBe(false);
});

test("deletes a picture that can't be read", async () => {
  const camera = await openCamera();
  mockTakePicture.mockResolvedValue({ uri: picture, width: 1280, height: 960 });
  mockRecognize.mockRejectedValue(new Error("RECOGNITION_FAILED"));

  // The error must reach the caller, although the picture is deleted on the way.
  await expect(camera.readLines()).rejects.toThrow();
  expect((await fileInfo(picture)).exists).toBe(false);
});
