/*
 * Feeds sample replies to `orderState` and compares the one state that comes back. The table is
 * grouped by that state. Several rows carry signals that contradict each other, so they pin the
 * order of its checks.
 */
import { orderState, type OrderState } from "./orderState";
import type { ReplyEnvelope } from "./replies";

/**
 * Without a status or code it passes each earlier check and ends as "refused"; rows spread it and
 * add fields that may change this.
 */
const REFUSED = { success: false, error: "الرصيد غير كافٍ" };

// `refunded` wins over `pending` and 409 because `saysUndone` is asked first.
// `INSUFFICIENT_BALANCE` wins over 503, being looked up before `leavesOutcomeOpen`.
test.each<[ReplyEnvelope, OrderState]>([
  [{ success: true }, "done"],
  [{ success: false, RC: "1" }, "done"],
  [{ undecided: true, status: "SUCCESS" }, "done"],

  [{ success: false, RC: 2, message: "قيد التنفيذ" }, "pending"],
  [{ success: false, RC: "2" }, "pending"],
  [{ success: true, pending: true, orderId: "7" }, "pending"],
  [{ success: true, uncertain: true }, "pending"],
  [{ success: false, settlementPending: true, status: 503 }, "pending"],
  [{ undecided: true, status: "PROCESSING" }, "pending"],
  [{ undecided: true, data: { orderId: 7 } }, "pending"],

  [REFUSED, "refused"],
  [{ ...REFUSED, status: 400 }, "refused"],
  [{ ...REFUSED, status: 503, code: "INSUFFICIENT_BALANCE" }, "refused"],
  [{ success: false, refunded: true, pending: true, status: 409 }, "refused"],
  [{ success: false, notSubmitted: true, status: 429 }, "refused"],
  [{ undecided: true, status: "failed", orderId: "7" }, "refused"],

  [{ success: false, network_error: true }, "open"],
  [{ success: false, invalid_response: true }, "open"],
  [{ ...REFUSED, status: 408 }, "open"],
  [{ ...REFUSED, status: 500 }, "open"],
  [{ ...REFUSED, status: "FAILED", httpStatus: 409 }, "open"],
  [{ ...REFUSED, status: 400, code: "NONCE_USED" }, "open"],
  [{ ...REFUSED, RC: 24 }, "open"],
  [{ undecided: true, message: "…" }, "open"],
])("after %j the order is %s", (reply, expected) => {
  expect(orderState(reply)).toBe(expected);
});
