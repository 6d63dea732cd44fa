import { toNumber } from "../../../lib/numbers";
import { firstText, isForUser, text } from "../../../lib/text";
import { asRecord, ownValue } from "../../../lib/values";
import { hasFailed, type ReplyEnvelope } from "../../../services/replies";

/** Thrown by a wallet call that has failed. The server's `error` is a code here, not a text for the user. */
export class CryptoWalletError extends Error {
  readonly code: string;
  readonly status: number;
  /** The server's own text if it is meant for the user, else empty. */
  readonly userWalletMessage: string;

  constructor(
    message: string,
    readonly reply: ReplyEnvelope,
  ) {
    super(message);
    this.code = text(reply.error) || "crypto_v2_error";
    this.status = toNumber(reply.status);
    this.userWalletMessage = userWalletErrorMessage(reply);
  }
}

/** Throws a `CryptoWalletError` with the given text when the call has failed. */
export async function orThrow(call: Promise<ReplyEnvelope>, failureText: string): Promise<ReplyEnvelope> {
  const reply = await call;
  if (hasFailed(reply)) throw new CryptoWalletError(failureText, reply);
  return reply;
}

/** For callers that read replies: `paid` holds the result of a call that was carried out. */
export async function replyOrRefusal(call: Promise<object>): Promise<ReplyEnvelope> {
  try {
    return { success: true, paid: await call };
  } catch (error) {
    if (error instanceof CryptoWalletError) return error.reply;
    throw error;
  }
}

export const NO_CHECKOUT_PAGE = "crypto_gateway_unavailable";
export const DEPOSIT_REQUEST_CLOSED = "crypto_deposit_request_closed";

const ERROR_TEXTS: Readonly<Record<string, string>> = {
  crypto_deposits_disabled: "الإيداع متوقف مؤقتًا.",
  crypto_send_disabled: "الإرسال متوقف مؤقتًا.",
  fx_disabled: "المصارفة متوقفة مؤقتًا.",
  crypto_region_pricing_expired: "سعر المصارفة يحتاج إلى تحديث. حاول لاحقًا.",
  crypto_send_currency_network_unavailable: "العملة أو الشبكة غير متاحة حاليًا. اسحب للأسفل لتحديث القائمة.",
  crypto_deposit_currency_network_unavailable:
    "عملة أو شبكة الإيداع لم تعد متاحة. اسحب للأسفل لتحديث القائمة.",
  crypto_deposit_currency_invalid: "اختر عملة إيداع صحيحة.",
  crypto_deposit_network_invalid: "اختر شبكة إيداع صحيحة.",
  crypto_send_quote_invalid_or_expired: "انتهت صلاحية عرض الإرسال. أعد المحاولة.",
  fx_quote_invalid_or_expired: "انتهت صلاحية سعر المصارفة. أعد المحاولة.",
  fx_balance_or_quote_conflict: "الرصيد غير كافٍ أو تغيّر العرض. أعد المحاولة.",
  crypto_v2_send_insufficient_usd_or_conflict: "رصيد الدولار غير كافٍ.",
  [NO_CHECKOUT_PAGE]: "تعذر الوصول إلى صفحة الدفع حاليًا. لم تبدأ عملية الدفع؛ حاول مرة أخرى بعد قليل.",
  [DEPOSIT_REQUEST_CLOSED]: "تعذر استكمال طلب الدفع السابق. اضغط مرة أخرى لإنشاء طلب جديد.",
  crypto_send_rejected: "تعذر قبول طلب الإرسال حاليًا.",
  client_request_id_invalid: "تعذر إنشاء معرف آمن للعملية.",
};

const SEND_ERROR_TEXTS: Readonly<Record<string, string>> = {
  crypto_send_fee_quote_unavailable: "تعذر جلب رسوم الشبكة الحالية. لم يتم إنشاء عرض، حاول مرة أخرى.",
  crypto_send_fee_recheck_unavailable: "تعذر التحقق من رسوم الشبكة قبل التنفيذ. لم يتم الخصم، حاول مرة أخرى.",
  crypto_send_fee_changed: "تغيرت رسوم الشبكة. أعد حساب التكلفة ثم أكد الإرسال من جديد.",
};

/** A new price is needed. */
const QUOTE_REFUSALS = [
  "crypto_send_fee_changed",
  "crypto_send_quote_invalid_or_expired",
  "fx_quote_invalid_or_expired",
  "fx_balance_or_quote_conflict",
];

const codeOf = (error: unknown) => firstText(asRecord(error).code, asRecord(error).message);
const isAboutPassword = (code: string) => code.includes("password");

export const endsQuote = ({ error }: ReplyEnvelope): boolean => QUOTE_REFUSALS.includes(text(error));

/** Whether the reply refuses the order itself, whatever its HTTP status. */
export function refusesOrder(reply: ReplyEnvelope): boolean {
  const code = text(reply.error);
  const isKnown = Boolean(ownValue(ERROR_TEXTS, code) ?? ownValue(SEND_ERROR_TEXTS, code));
  return isKnown || isAboutPassword(code) || userWalletErrorMessage(reply) !== "";
}

/** The Arabic text for whatever a wallet call or screen has thrown. */
export function cryptoErrorMessage(error: unknown, fallback = "تعذر تنفيذ العملية."): string {
  return text(asRecord(error).userWalletMessage) || (ownValue(ERROR_TEXTS, codeOf(error)) ?? fallback);
}

/** The same for a send, whose fees and password can be refused, too. */
export function sendCryptoErrorMessage(error: unknown, fallback: string): string {
  const code = codeOf(error);
  if (isAboutPassword(code)) return "كلمة المرور الحالية غير صحيحة.";
  return ownValue(SEND_ERROR_TEXTS, code) ?? cryptoErrorMessage(error, fallback);
}

/** The server's text if it refuses because of a low balance, else empty. Its other texts aren't for the user. */
export function userWalletErrorMessage(reply: ReplyEnvelope): string {
  const { code, publicErrorCode, errorOrigin, error, message } = reply;
  const isLowBalance =
    code === "INSUFFICIENT_BALANCE" &&
    publicErrorCode === "USER_INSUFFICIENT_BALANCE" &&
    errorOrigin === "user_wallet";
  const shown = typeof error === "string" ? error.trim() : "";
  return isLowBalance && shown.length <= 200 && shown === message && isForUser(shown) ? shown : "";
}
