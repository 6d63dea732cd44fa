/*
 * Pins the exact text that `stableStringify` writes.
 */
import { stableStringify } from "./canonicalJson";

// Keys sort as text, so "10" precedes "9"; a gap in a list becomes null, while an undefined member
// is left out.
it.each([
  [
    { b: 1, a: [true, null, undefined], c: undefined, d: { z: 1, y: "ي\n" } },
    '{"a":[true,null,null],"b":1,"d":{"y":"ي\\n","z":1}}',
  ],
  [{ 9: "nine", 10: "ten", "٢": 2, B: 1, a: 1 }, '{"10":"ten","9":"nine","B":1,"a":1,"٢":2}'],
  [[NaN, 1e21, -0, , "\u2028"], '[null,1e+21,0,null,"\u2028"]'],
  [null, "null"],
  [undefined, undefined],
])("always writes %j as the same text", (value, json) => {
  expect(stableStringify(value)).toBe(json);
});
