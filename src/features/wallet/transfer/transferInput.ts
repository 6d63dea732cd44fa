import { digitGroups, toLatinDigits } from "../../../lib/text";
import { plainAmount } from "../../../lib/typedAmount";

export interface TransferRequest {
  /** The recipient's account number. */
  recipientId: number;
  /** Rials, with the digits that were typed. */
  amount: string;
}

const MIN_AMOUNT = 100;
const MAX_ACCOUNT_DIGITS = 15;

export const TRANSFER_AMOUNT_LIMITS = { wholeDigits: 15, decimals: 3 };

/** The account number in what was typed or pasted; two numbers, joined, would name a stranger's account. */
export function recipientFieldText(entered: string): string {
  const [accountNumber = "", another] = digitGroups(entered);
  return another ? "" : accountNumber.slice(0, MAX_ACCOUNT_DIGITS);
}

/** Reads the form's two texts. Throws the text to show. */
export function transferInput(recipientText: string, amountText: string): TransferRequest {
  const recipient = toLatinDigits(recipientText).trim();
  const recipientId = /^\d{1,15}$/.test(recipient) ? Number(recipient) : 0;
  if (recipientId < 1) throw new Error("أدخل رقم حساب المستلم الصحيح.");

  const amount = plainAmount(amountText);
  if (!/^\d+(\.\d{1,3})?$/.test(amount) || !Number.isFinite(Number(amount))) {
    throw new Error("أدخل مبلغًا صحيحًا بحد أقصى ثلاث خانات عشرية.");
  }
  if (Number(amount) < MIN_AMOUNT) throw new Error("أقل مبلغ للتحويل هو 100 ريال.");
  return { recipientId, amount };
}
