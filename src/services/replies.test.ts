import { isUncertain, type ReplyEnvelope } from "./replies";

test.each<[ReplyEnvelope, boolean]>([
  [{ success: false, RC: 50, status: 500 }, true],
  [{ success: false, RC: 5, status: 409 }, false],
  [{ success: false, retryable: true, status: 503 }, false],
])("after %j it is uncertain whether the request was carried out: %s", (reply, expected) => {
  expect(isUncertain(reply)).toBe(expected);
});
