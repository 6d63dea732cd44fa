import { watchSilence } from "./watchSilence";

jest.useFakeTimers();

test.each([
  ["shortly before the end leaves some time", 59_500, 4000, 30_500],
  ["early on takes none but its own", 10_000, 4000, 46_000],
  ["longer than the limit leaves some time", 10_000, 600_000, 31_000],
])("a sleep %s", (_name, sleptAfter, slept, left) => {
  const onSilence = jest.fn();
  watchSilence(60_000, onSilence);
  jest.advanceTimersByTime(sleptAfter);
  jest.setSystemTime(Date.now() + slept);
  jest.advanceTimersByTime(left - 1);
  expect(onSilence).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(onSilence).toHaveBeenCalledTimes(1);
});
