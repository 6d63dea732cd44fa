/*
 * Checks how much silence is still allowed after the timers were paused.
 */
import { watchSilence } from "./watchSilence";

jest.useFakeTimers();

test.each([
  ["shortly before the time limit leaves another 30 s", 59_500, 4000, 30_500],
  ["well before the time limit only takes its own time", 10_000, 4000, 46_000],
  ["that is longer than the time limit leaves another 30 s", 10_000, 600_000, 31_000],
])("a pause in the background %s", (_name, sleptAfter, slept, left) => {
  const onSilence = jest.fn();
  watchSilence(60_000, onSilence);
  jest.advanceTimersByTime(sleptAfter);
  // Only the clock jumps. In the first case the pending step ends after its last 500 ms, finds
  // itself 4000 ms late and waits 30,000 more.
  jest.setSystemTime(Date.now() + slept);
  jest.advanceTimersByTime(left - 1);
  expect(onSilence).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(onSilence).toHaveBeenCalledTimes(1);
});
