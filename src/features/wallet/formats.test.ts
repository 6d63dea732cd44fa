/*
 * Pins down how the wallet writes amounts, times and signed report amounts, calling the format
 * functions directly with sample values.
 */
import { plain } from "../../lib/testing/plain";
import { formatDateTime, formatMoney, signedAmount } from "./formats";

it.each([
  [undefined, "0"],
  ["abc", "0"],
  ["1,500.75", "1,500.75"],
  [2000, "2,000"],
  [0.12345, "0.123"],
  [100.0004, "100"],
  [-1500, "-1,500"],
])("writes the amount %s as %s", (value, written) => {
  expect(formatMoney(value)).toBe(written);
});

it("writes a time by Yemen's clock, with the hour after midnight as 00", () => {
  const moment = new Date("2025-03-04T00:05+03:00");
  expect(formatDateTime(moment.getTime())).toBe("04/03/2025, 00:05");
  expect(formatDateTime(moment.toISOString(), true)).toBe("04/03, 00:05");
  // Gives "2025-03-03 21:05:00", which names no zone. It has to be read as UTC to come out as
  // 00:05 on 4 March.
  const serverText = moment.toISOString().slice(0, 19).replace("T", " ");
  expect(formatDateTime(serverText)).toBe("04/03/2025, 00:05");
  expect([undefined, "غدًا", Infinity].map((value) => formatDateTime(value))).toEqual(["---", "---", "---"]);
});

// The second row has both amounts, and the points win over `amount_yer`.
it.each([
  [{ kind: "DEBIT", amount_yer: "1,500" }, "-1,500"],
  [{ kind: "credit", asset_code: "MPT", asset_units: 1000, amount_yer: 5 }, "+1,000 نقطة"],
  [{ kind: "adjust", amount_yer: 250 }, "250"],
])("signs %j as %s", (row, signed) => {
  expect(plain(signedAmount(row))).toBe(signed);
});
