/*
 * Checks that different notations of one moment give equal epoch milliseconds, and that unreadable
 * values give 0.
 */
import { serverTime } from "./dates";

/**
 * Months count from 0, so 6 is July.
 */
const MOMENT = Date.UTC(2026, 6, 1, 10, 0, 5);

// Of ".000123" three digits are kept, and 04:30 at -05:30 is 10:00 in UTC.
test.each([
  "2026-07-01 10:00:05",
  "2026-07-01T10:00:05Z",
  "2026-07-01t10:00:05z",
  "2026-07-01 10:00:05+00",
  "2026-07-01 10:00:05 UTC",
  "2026-07-01 10:00:05 +0000 UTC",
  "2026-07-01 13:00:05+03",
  "2026-07-01T13:00:05+0300",
  "2026-07-01 04:30:05.000123-05:30",
  "Wed, 01 Jul 2026 10:00:05 GMT",
  MOMENT,
  String(MOMENT),
])("%p is read as the same time on the phone and in a browser", (written) => {
  expect(serverTime(written)).toBe(MOMENT);
});

test("a date without a time is midnight in UTC, and anything else is 0", () => {
  expect(serverTime("2026-07-01")).toBe(Date.UTC(2026, 6, 1));
  expect(["", "غدًا", "12:30", NaN, null].map(serverTime)).toEqual([0, 0, 0, 0, 0]);
});
