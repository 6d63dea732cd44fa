/*
 * Replaces the phone's vibration to check the patterns passed on and the result when it throws.
 */
import * as vibration from "../platform/vibration";
import { hapticLight, hapticSuccess, hapticWarning } from "./haptics";

test("haptics vibrate in their patterns and return false on a phone that can't", () => {
  const vibrate = jest.spyOn(vibration, "vibrate").mockImplementation(() => undefined);
  expect([hapticLight(), hapticSuccess(), hapticWarning()]).toEqual([true, true, true]);
  // The light one is a bare duration; the lists begin with a wait of 0.
  expect(vibrate.mock.calls).toEqual([[14], [[0, 18, 42, 28]], [[0, 36, 48, 36]]]);

  vibrate.mockImplementation(() => {
    throw new Error("no vibrator");
  });
  expect(hapticLight()).toBe(false);
});
