import { formatNumber, positiveNumber, toNumber } from "../../../lib/numbers";
import { firstText, isForUser, text } from "../../../lib/text";
import { amountFieldText, plainAmount } from "../../../lib/typedAmount";
import {
  detectTelecomNetworkFromPhone,
  LOCAL_PHONE_LENGTH,
  NETWORK_NAMES,
  normalizeLocalizedDigits,
  normalizeTelecomPhone,
} from "../../../services/telecom/operators";
import { readEnteredPhone, UNSUPPORTED_PHONE } from "../numbers/enteredPhone";
import { mentionsTransport } from "../orders/messages";
import { isDuplicateWarning, isSuccessResponse, type TelecomOrderReply } from "../orders/reply";

/** In rials. It is the minimum of every recharge. */
export const QUICK_RECHARGE_MIN_AMOUNT = 50;
export const AMOUNT_TOO_LOW = `أقل مبلغ للسداد هو ${QUICK_RECHARGE_MIN_AMOUNT} ريال.`;
export const QUICK_RECHARGE_AMOUNT_LIMITS = { wholeDigits: 8, decimals: 2 };
export const QUICK_RECHARGE_NETWORK_NAMES = NETWORK_NAMES;

const MAX_MESSAGE_LENGTH = 420;
const FAILED = "تعذر تنفيذ العملية. حاول مرة أخرى.";

const TECHNICAL_WORDS = /\b(?:provider|sql|exception|stack|undefined|null|worker|d1_error)\b/i;
const BARE_CODE = /^[\w:-]+$/;

export const normalizeDigits = normalizeLocalizedDigits;

/** The typed amount as digits, with a point before its decimals. */
export function normalizeDecimalInput(typed: unknown): string {
  return plainAmount(amountFieldText(text(typed), QUICK_RECHARGE_AMOUNT_LIMITS));
}

export function parsePositiveNumber(typed: unknown): number {
  return positiveNumber(normalizeDecimalInput(typed));
}

export const normalizePhone = normalizeTelecomPhone;
export const normalizePhoneInput = readEnteredPhone;
export const detectQuickRechargeNetwork = detectTelecomNetworkFromPhone;

/** What is wrong with the number; empty when it may be used. */
export function validateQuickRechargePhone(
  typed: unknown,
  mode: "recharge" | "yemen4g" = "recharge",
): string {
  const phone = normalizePhone(typed);
  const network = detectQuickRechargeNetwork(phone);
  if (!phone) return "أدخل رقم الهاتف أولًا.";
  if (phone.length !== LOCAL_PHONE_LENGTH) return "أدخل رقمًا صحيحًا مكونًا من 9 أرقام.";
  if (!network) return UNSUPPORTED_PHONE;
  if (mode === "yemen4g" && network !== "yemen4g")
    return "خدمة حجم الباقة مخصصة لرقم يمن فورجي الذي يبدأ بـ10.";
  return "";
}

type MaybeReply = TelecomOrderReply | null | undefined;

export const isQuickRechargeSuccess = isSuccessResponse;
export const isQuickRechargeDuplicateWarning = isDuplicateWarning;

/** The server's text if it is meant for the user, else the fallback. */
export function sanitizeQuickRechargeMessage(message: unknown, fallback = ""): string {
  const shown = text(message);
  const isTechnical = TECHNICAL_WORDS.test(shown) || BARE_CODE.test(shown) || mentionsTransport(shown);
  return isForUser(shown) && !isTechnical ? shown.slice(0, MAX_MESSAGE_LENGTH) : fallback;
}

export function getQuickRechargeResponseMessage(reply: MaybeReply, fallback = FAILED): string {
  const message = firstText(reply?.userMessage, reply?.message, reply?.RD, reply?.error);
  return sanitizeQuickRechargeMessage(message, fallback);
}

/** An error whose text may be shown to the user. */
export function createQuickRechargeUserError(userMessage: string): Error & { userMessage: string } {
  return Object.assign(new Error(userMessage), { userMessage });
}

/** Without decimals when the amount is whole, else with two. */
export function formatQuickRechargeMoney(value: unknown): string {
  return formatNumber(value, 2, Number.isInteger(toNumber(value)) ? 0 : 2);
}
