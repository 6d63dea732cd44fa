/*
 * Turns the outcome of an order into Arabic text for the user. A refund notice joins a cause,
 * chosen by the failure code, with the news that the money is back; the support details put that
 * notice first and add each server value that passes its own check. The success notice is chosen
 * from the review status, the corrections and the style mode. An absent order gives the general
 * refund notice, or an empty text from the other two functions.
 */
import { asList, asRecord } from "../../../../lib/values";
import { textOf } from "../text/lyricText";
import type { AssistantOrder } from "./assistantOrder";

/** The notices about an order's outcome. They only contain those details from the server that the app knows. */

type SentOrder = AssistantOrder | null | undefined;

/** The cause is in the first row with a part that the failure code contains. */
const CAUSES: readonly (readonly [codeParts: readonly string[], cause: (stage: string) => string])[] = [
  [["PROVIDER_ACCESS_DENIED"], () => "تعذّر اعتماد اتصال خدمة التحسين."],
  [["PROVIDER_MODEL_UNAVAILABLE"], () => "النموذج المختار غير متاح لدى الخدمة."],
  [["PROVIDER_INVALID_REQUEST"], (stage) => `رفضت الخدمة صيغة طلب ${stage}.`],
  [["PROVIDER_INPUT_TOO_LARGE"], () => "رفضت الخدمة حجم طلب التحسين."],
  [["PROVIDER_RATE_LIMITED", "PROVIDER_BALANCE_UNAVAILABLE"], () => "خدمة التحسين غير متاحة مؤقتًا."],
  [["AUDIO_PREFLIGHT", "AUDIO_DOWNLOAD"], () => "تعذّر تجهيز الملف الصوتي للتحليل قبل إرساله."],
  [["THINKING_CONFIG"], () => "إعدادات خدمة التحسين غير متوافقة."],
  [["ORIGINAL", "LINE_COUNT"], () => "لم يحافظ التحسين على الكلمات الأصلية."],
  [["OUTPUT_TOO_LONG"], () => "تجاوزت الكلمات المحسّنة حد 5000 حرف مع التشكيل."],
  [["INCOMPLETE", "provider_incomplete"], (stage) => `توقفت خدمة ${stage} قبل اكتمال النتيجة.`],
  [["JSON", "MODEL_SHAPE"], (stage) => `وصلت نتيجة غير صالحة من خدمة ${stage}.`],
  [["UNCHANGED"], () => "لم تُنتج الخدمة تحسينًا للكلمات."],
  [["AUDIO_REPORT"], () => "تعذّر استخلاص تحليل موسيقي كافٍ من الملف."],
  [["SETTINGS", "RECOMMENDATIONS"], () => "تعذّر اعتماد إعدادات الكوفر الناتجة."],
  [["provider_rejected", "PROVIDER_"], () => "تعذّر تنفيذ التحسين لدى الخدمة."],
];

/**
 * The comparison is strict, so the text "429" is not shown although the number 429 is.
 */
const TOLD_HTTP_STATUSES: readonly unknown[] = [400, 401, 402, 403, 404, 413, 422, 429];
const TOLD_PARAMETERS: readonly unknown[] = [
  "model",
  "max_completion_tokens",
  "max_tokens",
  "reasoning_effort",
  "response_format",
  "stream",
  "stream_options",
  "messages",
  "input_audio",
  "inputs[audios][0]",
];

/**
 * The stage field and the code's prefix are both tried because either may be absent. Audio is
 * tested first, so it wins if the two disagree.
 */
function failedStage(failureStage: unknown, failureCode: string): string {
  if (failureStage === "audio" || failureCode.startsWith("MUSIC_ASSIST_AUDIO_")) return "تحليل الصوت";
  if (failureStage === "text" || failureCode.startsWith("MUSIC_ASSIST_TEXT_")) return "تحسين الكلمات";
  return "التحسين";
}

/**
 * Doesn't look at the status, so callers must first know that the order was refunded.
 */
export function musicAssistantRefundNotice(order: SentOrder): string {
  const failureCode = textOf(order?.failureCode);
  const stage = failedStage(order?.failureStage, failureCode);
  // The order of the rows matters: "PROVIDER_RATE_LIMITED" also contains "PROVIDER_", so that
  // general row must stay behind the specific ones.
  const known = CAUSES.find(([codeParts]) => codeParts.some((part) => failureCode.includes(part)));
  const cause = known?.[1](stage) ?? "تعذّر إكمال التحسين.";
  return `${cause} أُعيد مبلغ الحجز.`;
}

/** Details that the user can send to support; empty unless the order was refunded. */
export function musicAssistantFailureDetails(order: SentOrder): string {
  if (order?.status !== "refunded") return "";
  const orderId = textOf(order.orderId);
  const failureCode = textOf(order.failureCode);
  const { httpStatus, parameter } = asRecord(order.failureDiagnostic);
  // A value that fails its check becomes false and is filtered out, so no empty line remains. A
  // code without the MUSIC_ASSIST_ prefix can still choose the cause while its own line is left
  // out.
  return [
    musicAssistantRefundNotice(order),
    /^ma_[0-9a-fA-F]{32}$/.test(orderId) && `المرجع: ${orderId}`,
    /^MUSIC_ASSIST_[A-Z_]{1,80}$/.test(failureCode) && `رمز التشخيص: ${failureCode}`,
    TOLD_HTTP_STATUSES.includes(httpStatus) && `HTTP: ${httpStatus}`,
    TOLD_PARAMETERS.includes(parameter) && `المعامل: ${parameter}`,
  ]
    .filter(Boolean)
    .join("\n");
}

/** Empty unless the order succeeded. */
export function musicAssistantSuccessNotice(order: SentOrder): string {
  if (order?.status !== "success") return "";
  const { languageReview, corrections, styleMode } = asRecord(order.result);
  const { status } = asRecord(languageReview);
  // Comes before the check for corrections, so a partial review is reported as partial even if
  // nothing was corrected.
  if (status === "partial") return "اكتملت مراجعة الكلمات مع تعديلات لم تُطبَّق. راجع النتيجة قبل اعتمادها.";
  if ((status === "unconfirmed" || status === "reviewed") && !asList(corrections).length) {
    return "اكتملت مراجعة الكلمات دون تصحيحات مؤكدة.";
  }
  if (styleMode === "preserve") return "اكتمل تحسين الكلمات. راجع النتيجة قبل تطبيقها.";
  // Also reached when the style mode or the whole result is missing.
  return "اكتمل تحسين الكلمات والنمط. راجع النتيجة قبل تطبيقها.";
}
