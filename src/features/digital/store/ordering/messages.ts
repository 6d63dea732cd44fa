/*
 * Decides which of the server's texts a buyer gets to read, and which replies mean that the order
 * was refused. Both questions are settled by exact match, the error code before the texts. A text
 * outside the lists is replaced by the fallback and refuses nothing.
 */
import { text } from "../../../../lib/text";
import type { ReplyEnvelope } from "../../../../services/replies";

const UNAVAILABLE = "الخدمة غير متاحة حاليًا.";
export const UNCONFIRMED = "النتيجة غير مؤكدة. راجع الطلب نفسه من السجل قبل أي محاولة جديدة.";
export const EXPIRED = "انتهت صلاحية السعر. اطلب سعرًا جديدًا.";

const TEXT_BY_CODE = new Map([
  ["user_wallet_insufficient", "رصيدك غير كافٍ."],
  ["ozmostore_provider_maintenance", "النظام يخضع لصيانة."],
  ["ozmostore_out_of_stock", "الخدمة غير متوفرة حاليًا."],
]);

/** With these texts the server refuses the order itself, so nothing was carried out. */
const ORDER_REFUSALS = [
  "المتجر غير متاح حاليًا.",
  "الخدمة غير متاحة.",
  UNAVAILABLE,
  "الخدمة غير متوفرة الآن.",
  "الخدمة غير متاحة بالسعر السابق. اطلب سعرًا جديدًا.",
  "الكمية غير صالحة.",
  "الكمية المطلوبة غير متوفرة.",
  "راجع بيانات الخدمة المطلوبة.",
  "لم يتم تحديد ربح المتجر بعد.",
  EXPIRED,
  "تغير سعر الصرف. اطلب سعرًا جديدًا.",
  "تغير توفر المتجر أو إعداده. اطلب سعرًا جديدًا.",
];

/**
 * Buyers may read these, but they don't tell that the order was refused: refusesOrder is false for
 * them, so storeOrderState goes on to the HTTP status. A text moved to ORDER_REFUSALS would end an
 * order that may still be open.
 */
const OTHER_TEXTS = [
  "الجلسة مطلوبة.",
  "انتهت جلسة الحساب.",
  "حسابك غير نشط.",
  "حسابك غير نشط أو تغيرت جلسته.",
  "تغيرت جلسة الحساب.",
  "تغيرت جلسة الحساب. أعد تسجيل الدخول.",
  "تعذر تأكيد الطلب.",
  "تعذر احتساب سعر الطلب.",
  "الطلب قيد المتابعة.",
  "تعذر تجهيز سعر التأكيد حاليًا.",
  "تعذر تحميل الخدمات حاليًا.",
  "تعذر تحميل الطلبات حاليًا.",
];

const KNOWN_TEXTS = new Set([...TEXT_BY_CODE.values(), ...ORDER_REFUSALS, ...OTHER_TEXTS]);

/** The server's text if buyers may read it, else the fallback. */
export function safeOzmoUserMessage(reply: ReplyEnvelope, fallback = UNAVAILABLE): string {
  return TEXT_BY_CODE.get(text(reply.errorCode)) ?? (knownText(reply) || fallback);
}

/**
 * Only the first known text counts: if `error` holds one of OTHER_TEXTS, a refusal in `message`
 * goes unnoticed.
 */
export const refusesOrder = (reply: ReplyEnvelope): boolean =>
  TEXT_BY_CODE.has(text(reply.errorCode)) || ORDER_REFUSALS.includes(knownText(reply));

/** The server puts its text into any of these fields. */
const knownText = ({ error, RD, message }: ReplyEnvelope): string =>
  [error, RD, message].map(text).find((value) => KNOWN_TEXTS.has(value)) ?? "";
