/*
 * Checks that reading accepts commas only between complete groups of three, and that writing
 * rounds before it groups and pads.
 */
import { formatNumber, toNumber } from "./numbers";

test.each([
  ["250,000.00", 250000],
  [" -1,250,000 ", -1250000],
  ["1250.5", 1250.5],
  ["12,5", 0],
  ["1,2345", 0],
  ["no number", 0],
  [null, 0],
])("reads %j as %d", (value, number) => {
  expect(toNumber(value)).toBe(number);
});

// -0.001 rounds to negative zero, which isn't below 0, so no minus sign is written.
test.each([
  [1234567.891, 2, 0, "1,234,567.89"],
  [1.005, 2, 0, "1.01"],
  [250000, 2, 0, "250,000"],
  [999.999, 2, 0, "1,000"],
  [-1020.5, 2, 0, "-1,020.5"],
  [-0.001, 2, 0, "0"],
  [12, 2, 2, "12.00"],
  [12.345, 0, 0, "12"],
  ["1250.5", 3, 0, "1,250.5"],
  [null, 2, 0, "0"],
])(
  "writes %p with at most %i and at least %i decimals as %s",
  (value, maxDecimals, minDecimals, expected) => {
    expect(formatNumber(value, maxDecimals, minDecimals)).toBe(expected);
  },
);
