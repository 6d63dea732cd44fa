/*
 * Checks both sides of the key: spellings of one customer must meet, and different customers must
 * stay apart.
 */
import { customerKey } from "./customerKey";

test.each([
  ["771234567", ["+967 771 234 567", "00967-771-234-567", "٠٧٧١٢٣٤٥٦٧", "\u200E771234567\u200F"]],
  ["ali@example.com", [" Ali@Example.com "]],
  ["ali_baba", ["@Ali_Baba", "ali baba"]],
  ["أحمد عليّ", ["احمد علي", "أحمد  على", "أحـمد علي"]],
  ["#2PP9", ["2pp9"]],
])("%s is the same customer however it is written", (typed, others) => {
  expect(new Set([typed, ...others].map(customerKey)).size).toBe(1);
});

// The set drops equal keys, so its size matches the list only if no two coincide.
test("others are others", () => {
  const typed = ["771234567", "771234568", "ali1", "ali", "علي", "ali@example.com", "ali@example.org"];
  expect(new Set(typed.map(customerKey)).size).toBe(typed.length);
});
