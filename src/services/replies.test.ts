/*
 * Checks when a reply leaves it uncertain whether the request was carried out, and which of its
 * texts the user sees.
 */
import { isUncertain, replyText, type ReplyEnvelope } from "./replies";

// The HTTP status decides, not RC, and `retryable` outweighs even a 503.
test.each<[ReplyEnvelope, boolean]>([
  [{ success: false, RC: 50, status: 500 }, true],
  [{ success: false, RC: 5, status: 409 }, false],
  [{ success: false, retryable: true, status: 503 }, false],
])("after %j it is uncertain whether the request was carried out: %s", (reply, expected) => {
  expect(isUncertain(reply)).toBe(expected);
});

// A text that starts with `HTTP_FAILURE` gives way to a useful `message`, but is still shown when
// `isForUser` turns that down, as with "busy".
test.each<[ReplyEnvelope, string]>([
  [{ error: "الرصيد غير كافٍ", message: "مرفوض" }, "الرصيد غير كافٍ"],
  [{ error: null, message: "القالب متوقف" }, "القالب متوقف"],
  [{ error: "فشل الاتصال بالسيرفر: 400", message: "القالب متوقف" }, "القالب متوقف"],
  [{ error: "فشل الاتصال بالسيرفر: 503", message: "busy" }, "فشل الاتصال بالسيرفر: 503"],
  [{ error: "فشل تنفيذ الطلب في النظام." }, "تعذر الطلب"],
  [{ error: "<html><h1>الوصول مرفوض</h1></html>" }, "تعذر الطلب"],
])("%j is shown as %j", (reply, expected) => {
  expect(replyText(reply, "تعذر الطلب")).toBe(expected);
});
