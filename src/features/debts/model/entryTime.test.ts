/*
 * Checks which written times `parseDateValue` accepts, and that a date without a time gives null.
 */
import { parseDateValue } from "./entryTime";

/**
 * Months count from 0, so 11 is December. February 2024 has 29 days, so its day 31 becomes 2
 * March.
 */
const local = (...parts: [number, number, number, number, number, number?]) => new Date(...parts).getTime();

test.each([
  ["2023-12-25T11:30:00.000Z", Date.UTC(2023, 11, 25, 11, 30)],
  ["2023-12-25T14:30:00+03:00", Date.UTC(2023, 11, 25, 11, 30)],
  ["2023-12-05 14:30:07", local(2023, 11, 5, 14, 30, 7)],
  ["5/12/2023, 14:30", local(2023, 11, 5, 14, 30)],
  ["25/12/2023 9:05:07 ص", local(2023, 11, 25, 9, 5, 7)],
  ["31/2/2024,8:00", local(2024, 2, 2, 8, 0)],
  [1_700_000_000_000, 1_700_000_000_000],
  ["5/12/2023", null],
  ["Dec 5, 2023", null],
  [NaN, null],
  ["", null],
])("%j is read as %j", (written, time) => {
  expect(parseDateValue(written)).toBe(time);
});
