/*
 * Checks the arithmetic behind the sliders, without rendering: which song lengths are allowed,
 * where a length is placed, and how positions are rounded.
 */
import { durationSliderValue, secondsAt, songLengthRange } from "./songLength";
import { nearestStep, percentOf, stepCount } from "./unitSteps";

// In the third case the minimum of 400 is above the highest length of 360, so only the minimum is
// ignored and the maximum is cut to 360. In the fourth, 8 is below the lowest length of 10.
test.each([
  [{}, 10, 360],
  [{ durationMinSeconds: 30, durationMaxSeconds: 240 }, 30, 240],
  [{ durationMinSeconds: 400, durationMaxSeconds: 600 }, 10, 360],
  [{ durationMinSeconds: 5, durationMaxSeconds: 8 }, 10, 360],
])("under the limits %j a song takes %i to %i seconds", (limits, min, max) => {
  expect(songLengthRange(limits)).toEqual({ min, max });
});

test.each([
  [
    { sourceDuration: 95.6, duration: "20" },
    { automatic: true, seconds: 96 },
  ],
  [{ durationMode: "source" }, { automatic: true, seconds: 180 }],
  [{ sourceDuration: 420 }, { automatic: true, seconds: 360, fraction: 1 }],
  [
    { durationMode: "custom", duration: "185" },
    { automatic: false, seconds: 185, fraction: 0.5 },
  ],
  [
    { durationMode: "custom", duration: "x" },
    { automatic: false, seconds: 180 },
  ],
  [
    { durationMode: "custom", duration: "5", min: 30, max: 240 },
    { seconds: 30, fraction: 0 },
  ],
])("the slider shows the length %j as %j", (length, place) => {
  // Only the listed fields are compared, so a case can leave out the fraction.
  expect(durationSliderValue(length)).toMatchObject(place);
});

test("a position on the slider is rounded to whole seconds or steps", () => {
  expect([0, 0.5, 1.2].map((fraction) => secondsAt(fraction, { min: 10, max: 360 }))).toEqual([10, 185, 360]);
  // 0 counts as no precision and gives the default, while 0.3 is rounded to 0 and then raised to
  // 1.
  expect([0, "x", 5000, 2.4, 0.3].map(stepCount)).toEqual([100, 100, 1000, 2, 1]);
  expect([nearestStep(0.456), nearestStep(1.3, 7), nearestStep(0.4, 2)]).toEqual([0.46, 1, 0.5]);
  expect([1.3, "x", 0.555].map(percentOf)).toEqual([100, 0, 56]);
});
