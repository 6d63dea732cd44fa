/**
 * Turns a refusal's code and reason into the Arabic text to show. The code must first be in the
 * set of initial refusals; the text then comes from one table, which holds entries for codes and
 * for preflight reasons alike.
 */
const TEXTS: ReadonlyMap<unknown, string> = new Map(
  Object.entries({
    PAYMENT_AMOUNT_INVALID: "أدخل مبلغًا ضمن حدود الشحن الموضحة.",
    PAYMENT_REGION_UNAVAILABLE: "الشحن متاح للحسابات الشمالية فقط.",
    PAYMENT_ACCOUNT_UNAVAILABLE: "تعذّر بدء الدفع من هذا الحساب. تحقّق من حالة حسابك.",
    PAYMENT_BALANCE_LIMIT: "يتجاوز المبلغ الحد المتاح لشحن حسابك. أدخل مبلغًا أقل.",
    PAYMENT_RATE_LIMITED: "محاولات الدفع كثيرة خلال الساعة. حاول لاحقًا.",
    PAYMENT_UNAVAILABLE: "خدمة الشحن غير متاحة حاليًا. حاول لاحقًا.",
    PAYMENT_PREFLIGHT_UNAVAILABLE: "تعذّر الاتصال ببوابة الدفع قبل بدء العملية. حاول لاحقًا.",
    PAYMENT_GATEWAY_AUTH_REJECTED: "تعذّر بدء الدفع بسبب إعدادات خدمة الشحن. تواصل مع الدعم.",
    PAYMENT_GATEWAY_ACCESS_BLOCKED: "تعذّر وصول خدمة الشحن إلى بوابة الدفع. تواصل مع الدعم.",
    PAYMENT_GATEWAY_TIMEOUT: "تأخرت استجابة بوابة الدفع. لم تبدأ العملية، حاول لاحقًا.",
    PAYMENT_GATEWAY_RESPONSE_INVALID: "تعذّر تأكيد جاهزية بوابة الدفع. لم تبدأ العملية، حاول لاحقًا.",
  }),
);

const PREFLIGHT = "PAYMENT_PREFLIGHT_UNAVAILABLE";

/** After these refusals it is certain that no payment was started. */
const INITIAL_REFUSALS = new Set<unknown>([
  "PAYMENT_AMOUNT_INVALID",
  "PAYMENT_REGION_UNAVAILABLE",
  "PAYMENT_ACCOUNT_UNAVAILABLE",
  "PAYMENT_BALANCE_LIMIT",
  "PAYMENT_UNAVAILABLE",
  "PAYMENT_RATE_LIMITED",
  PREFLIGHT,
]);

/** The text to show for a refusal before anything was started; null for any other code. */
export function initialPaymentRejection(code: unknown, reason: unknown): string | null {
  // A gateway code such as PAYMENT_GATEWAY_TIMEOUT has a text but gives null here, as it counts
  // only as a reason.
  if (!INITIAL_REFUSALS.has(code)) return null;
  // Only a preflight refusal looks at the reason: PAYMENT_GATEWAY_TIMEOUT gives the timeout text,
  // while an unlisted reason falls back to the preflight code's own text.
  return (code === PREFLIGHT && TEXTS.get(reason)) || (TEXTS.get(code) ?? null);
}
