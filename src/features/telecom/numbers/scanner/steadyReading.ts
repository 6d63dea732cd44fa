import type { SeenWord } from "../../../../platform/textCamera";
import { extractTelecomOcrPhonesFromText } from "./scannedNumbers";

/** The size of the frame in the middle of the camera's picture, as a part of the picture. */
export const FRAME = { width: 0.92, height: 0.24 };

/** The text inside the frame, line by line. */
export function textInFrame(lines: readonly SeenWord[][]): string {
  const isInside = ({ x, y }: SeenWord) =>
    Math.abs(x - 0.5) <= FRAME.width / 2 && Math.abs(y - 0.5) <= FRAME.height / 2;
  return lines
    .map((words) =>
      words
        .filter(isInside)
        .map(({ text }) => text)
        .join(" "),
    )
    .join("\n");
}

/** Returns a function that is true once enough texts had the same numbers, as a single reading may have a wrong digit. */
export function createSteadyReading(readingsNeeded: number): (text: string) => boolean {
  const readings = new Map<string, number>();
  return (text) => {
    const phones = extractTelecomOcrPhonesFromText(text).matches.map(({ phone }) => phone);
    const key = phones.sort().join();
    const count = (readings.get(key) ?? 0) + 1;
    readings.set(key, count);
    return phones.length > 0 && count >= readingsNeeded;
  };
}
