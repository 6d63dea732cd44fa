/*
 * Checks that only a nine-digit number whose network is recognised is grouped in threes, while
 * other recipients stay as typed.
 */
import { plain } from "../lib/testing/plain";
import { describeSummary } from "./describeOrder";

test.each([
  ["771234508", "771 234 508"],
  ["512345088", "512345088"],
  ["7712345088", "7712345088"],
  ["instagram.com/aden", "instagram.com/aden"],
])("an order for %s is described as one for %s", (forWhom, shown) => {
  expect(plain(describeSummary({ what: "شحن", forWhom, price: "" }))).toBe(`شحن إلى ${shown}`);
});
