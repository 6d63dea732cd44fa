/*
 * Checks by example which replies count as news about an existing order: a state word or an
 * order's id can be enough, while bare success, `not_found` or a plain refusal is not.
 */
import type { ReplyEnvelope } from "../../../services/replies";
import { describesOrder } from "./orderReplies";

/** The request pipeline adds these fields to a reply without `success`. */
const undecided = { success: false, undecided: true };

test.each<[ReplyEnvelope, boolean]>([
  [{ success: true }, false],
  [{ success: true, message: "تم" }, false],
  [{ success: true, status: "not_found" }, false],
  [{ success: true, data: { orderId: "img_1", state: "NOT_FOUND" } }, false],
  [{ success: true, data: { status: "failed" } }, false],
  [{ success: false, error: "لا يوجد طلب بهذا الرقم." }, false],
  [{ ...undecided, status: "failed" }, false],
  [{ ...undecided, status: "failed", orderId: "img_1" }, true],
  [{ success: true, data: { orderId: "img_1" } }, true],
  [{ success: true, data: { status: "failed", taskId: 7 } }, true],
  [{ success: true, data: { status: "completed" } }, true],
  [{ success: true, data: { state: "Queueing" } }, true],
  [{ success: true, state: "refunded" }, true],
  [{ ...undecided, status: "queueing" }, true],
  [{ RC: 2, pending: true }, true],
])("%j describes the order: %s", (reply, isDescribed) => {
  // Without a result, only the words and ids in the reply decide. That is why `failed` counts only
  // beside an id such as `orderId` or `taskId`.
  expect(describesOrder(reply, false)).toBe(isDescribed);
});

test("a reply with a result needs neither a state nor the order's id", () => {
  expect(describesOrder({ success: true }, true)).toBe(true);
  expect(describesOrder(undecided, true)).toBe(true);
  // A result doesn't outweigh a refusal: `success: false` without `undecided` isn't an answer
  // about the order.
  expect(describesOrder({ success: false, error: "رصيدك غير كافٍ." }, true)).toBe(false);
});
