/*
 * Runs the phone's printToPdf with fake timers through attempts that succeed, hang or fail. Each
 * row gives the first and the second attempt and the outcome.
 */
import { printToFileAsync } from "expo-print";

jest.mock("expo-print", () => ({ printToFileAsync: jest.fn() }));

// The phone's version. Without the file extension, tests get the browser's.
const { printToPdf } = jest.requireActual<typeof import("./print")>("./print.ts");

const print = jest.mocked(printToFileAsync);
const never = new Promise<never>(() => {});
const after = async (seconds: number, uri: string) => {
  await new Promise((resolve) => setTimeout(resolve, seconds * 1000));
  return { uri, numberOfPages: 1 };
};

/**
 * A function, so that the rejection arises only once an attempt is made.
 */
const full = () => Promise.reject(new Error("No space left on device"));

beforeEach(() => {
  jest.useFakeTimers();
  // Also drops a second attempt that the previous row left unused, which would otherwise be served
  // to the next row.
  print.mockReset();
});
afterEach(() => jest.useRealTimers());

it.each([
  ["at once", () => after(1, "first"), () => never, "first"],
  ["at the second attempt", () => never, () => after(1, "second"), "second"],
  ["late, after the second attempt has failed", () => after(20, "first"), full, "first"],
  ["slowly", () => after(20, "first"), () => after(20, "second"), "first"],
  ["never", () => never, () => never, "failed"],
  ["not without space", full, full, "failed"],
])("prints %s", async (_when, first, second, outcome) => {
  print.mockImplementationOnce(first).mockImplementationOnce(second);
  // The catch is attached before time moves on, so a failure is never unhandled.
  const printed = printToPdf("<p>").catch(() => "failed");
  // Both limits together: 15 s for the first attempt and 90 s for the second.
  await jest.advanceTimersByTimeAsync(105_000);
  expect(await printed).toBe(outcome);
});
