import { pendingResult, uncertainResult } from "./executionResult";

test("after a time-out the sheet sends the agent to the operations log and offers no retry", () => {
  const error = "استغرقت العملية وقتًا أطول من المعتاد. تحقق من سجل العمليات قبل إعادة المحاولة.";
  const reply = { success: false, network_error: true, timeout: true, error };
  expect(uncertainResult(reply)).toMatchObject({ type: "pending", message: error, canRetry: false });
});

test("an order that is still pending when it is tried again is told to be the first one", () => {
  expect(pendingResult({ RC: 2, resumedAttempt: true }, 100).message).toMatch(/سُجل مرة واحدة فقط/);
  expect(pendingResult({ RC: 2 }, 100).message).not.toMatch(/مرة واحدة/);
});

test("a refusal of the request's own copy is told as the broken connection that it is, and may be tried again", () => {
  const reply = {
    success: false,
    code: "NONCE_USED",
    httpStatus: 403,
    error: "تحقق منها قبل إعادة المحاولة.",
  };
  const message = "لم يصل رد مكتمل من الخادم. تحقق من سجل العمليات قبل إعادة التنفيذ.";
  expect(uncertainResult(reply)).toMatchObject({ type: "pending", message, canRetry: true });
});
