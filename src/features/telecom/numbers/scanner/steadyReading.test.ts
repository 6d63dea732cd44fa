/*
 * Checks the two steps between the camera and a result: the cut to the frame and the agreement
 * between readings.
 */
import { createSteadyReading, textInFrame } from "./steadyReading";

const word = (text: string, x: number, y: number) => ({ text, x, y });

test("only text inside the frame counts", () => {
  // The frame reaches 0.46 sideways and 0.12 up and down from the middle, so x = 0.98 and y = 0.2
  // are both outside.
  const lines = [
    [word("733111222", 0.5, 0.2)],
    [word("771", 0.3, 0.5), word("234", 0.5, 0.5), word("567", 0.7, 0.5), word("500", 0.98, 0.5)],
  ];
  expect(textInFrame(lines).trim()).toBe("771 234 567");
});

test("a number is taken once two readings agree, whatever else was read between them", () => {
  const isSteady = createSteadyReading(2);
  // The fourth reading differs in its last digit and counts separately; the fifth matches the
  // third despite the spaces and the extra word.
  const readings = ["", "", "771234567", "771234561", "رصيد 771 234 567"];
  expect(readings.map(isSteady)).toEqual([false, false, false, false, true]);
});
