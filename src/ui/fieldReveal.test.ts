/*
 * Checks the scrolling and the added room against a frame that ends at 800.
 */
import { scrollShift, spacerHeight } from "./fieldReveal";

const frame = { top: 100, height: 700 };

// First row: 440 + 50 + 28 - 500 = 18. In the last, 800 is the limit instead of 900.
test.each([
  ["10 points above the keyboard", 440, 500, 18],
  ["with enough room above the keyboard", 400, 500, 0],
  ["partly above the frame", 60, 500, -40],
  ["near the bottom of a frame that ends above the keyboard", 740, 900, 18],
])("a field %s", (_where, top, keyboardTop, shift) => {
  expect(scrollShift(frame, { top, height: 50 }, keyboardTop)).toBe(shift);
});

test("room is added under the content for what the keyboard covers", () => {
  expect(spacerHeight(frame, 500)).toBe(328);
  expect(spacerHeight(frame, 900)).toBe(28);
});
