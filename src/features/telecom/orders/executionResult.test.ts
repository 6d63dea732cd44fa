/*
 * Checks how an order with an open outcome is worded for the agent, and whether the card offers a
 * retry. Each row's reply is wrapped in the same outcome, so differences in the result come from
 * the reply alone.
 */
import type { ReplyEnvelope } from "../../../services/replies";
import { uncertainResult } from "./executionResult";

// The last two columns are the expected message and `canRetry`. Only the time-out row forbids a
// retry, and its text is shown without added advice because it already names the operations log.
test.each<[string, ReplyEnvelope, string, boolean]>([
  [
    "a time-out sends the agent to the operations log and offers no retry",
    {
      timeout: true,
      error: "استغرقت العملية وقتًا أطول من المعتاد. تحقق من سجل العمليات قبل إعادة المحاولة.",
    },
    "استغرقت العملية وقتًا أطول من المعتاد. تحقق من سجل العمليات قبل إعادة المحاولة.",
    false,
  ],
  [
    "a refused copy of the request is shown as the broken connection that it is",
    { code: "NONCE_USED", httpStatus: 403, error: "تحقق منها قبل إعادة المحاولة." },
    "لم يصل رد مكتمل من الخادم. تحقق من سجل العمليات قبل إعادة التنفيذ.",
    true,
  ],
  [
    "a reply with only a text shows the text",
    { success: false, undecided: true, error: "الخدمة متوقفة للصيانة", RD: "الخدمة متوقفة للصيانة" },
    "الخدمة متوقفة للصيانة\nتحقق من سجل العمليات قبل إعادة التنفيذ.",
    true,
  ],
])("%s", (_name, reply, message, canRetry) => {
  const request = {
    ...{ network: "ym" as const, phone: "771234500", amount: 1000, baseAmount: 1000, serviceName: "" },
    ...{ payFromMobileBalance: false, settlementMode: "regional", policyRevision: 1 },
  };
  const order = {
    ...{ id: "1", service: "telecom" as const, subject: request.phone, quote: "", sentAt: 1 },
    ...{ request, summary: { what: "", price: "" } },
  };
  // Neither resumed nor sold on credit, so the expected messages carry no notes.
  const outcome = { kind: "open", reply, order, isResumed: false, debt: null } as const;
  // A partial match: the title and `openOrder` aren't checked here.
  expect(uncertainResult(outcome)).toMatchObject({ type: "pending", message, canRetry });
});
