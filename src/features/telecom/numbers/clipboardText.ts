/*
 * Turns a copied message into a suggestion for the telecom screen. Digits become Latin first,
 * because the patterns below look for amounts in that form, and the word lists then set the two
 * flags. A package word decides the tab even if a recharge word is there too, but an amount is
 * sought only with a recharge word.
 */
import { singleSpaced, toLatinDigits } from "../../../lib/text";
import { withoutGrouping } from "../../../lib/typedAmount";
import { extractYemeniPhonesFromText, withoutPhones } from "./phoneText";

export interface ClipboardTelecomAnalysis {
  phones: string[];
  /** 3 to 6 digits, or empty. */
  amount: string;
  suggestedTab: "packages" | "recharge" | "";
  isPkg: boolean;
  isRecharge: boolean;
}

const PACKAGE_WORDS = /باقة|باقه|نت|فورجي|4جي|4g|مزايا|فولتي|تفعيل|عب/i;
const RECHARGE_WORDS = /رصيد|سداد|سدد|شحن|حول|تحويل|فلوس/;

/**
 * The last check rejects longer digit runs whole: 1234567 gives no amount, not 123456.
 */
const AMOUNT_AFTER_WORD = /(?:بمبلغ|مبلغ|بقيمة|قيمة|سداد|سدد|اشحن|شحن|رصيد|حول|تحويل)\D{0,14}(\d{3,6})(?!\d)/;
const AMOUNT_BEFORE_CURRENCY = /(?<![\d.])(\d{3,6})\D{0,10}(?:ريال|ر\.ي|رصيد)/;

function extractAmountFromClipboardText(source: string): string {
  const ungrouped = withoutGrouping(withoutPhones(source), false);
  const match = AMOUNT_AFTER_WORD.exec(ungrouped) ?? AMOUNT_BEFORE_CURRENCY.exec(ungrouped);
  return match?.[1] ?? "";
}

/** The number and amount in a copied message, and the tab that it is about. */
export function analyzeTelecomClipboardText(source: unknown): ClipboardTelecomAnalysis {
  const latinText = toLatinDigits(source);
  const isPkg = PACKAGE_WORDS.test(latinText);
  const isRecharge = RECHARGE_WORDS.test(latinText);
  return {
    phones: extractYemeniPhonesFromText(latinText),
    amount: isRecharge ? extractAmountFromClipboardText(latinText) : "",
    suggestedTab: isPkg ? "packages" : isRecharge ? "recharge" : "",
    isPkg,
    isRecharge,
  };
}

/** Identifies a clipboard text, however its spaces and digits are written. */
export function createClipboardFingerprint(source: unknown): string {
  // The length goes in front because only 180 characters are kept, so long texts with the same
  // start can still differ. Blank text gives an empty string.
  const cleaned = singleSpaced(toLatinDigits(source));
  return cleaned && `${cleaned.length}:${cleaned.slice(0, 180)}`;
}
