import { typedNumber } from "../../../lib/text";

export interface TransferRequest {
  /** The recipient's account number. */
  recipientId: number;
  /** Rials, with the digits that were typed. */
  amount: string;
}

const SMALLEST_AMOUNT = 100;

/** What the form's two texts ask for. Fails with the text to show. */
export function transferInput(recipientText: string, amountText: string): TransferRequest {
  const recipient = typedNumber(recipientText);
  const recipientId = /^\d{1,15}$/.test(recipient) ? Number(recipient) : 0;
  if (recipientId < 1) throw new Error("أدخل رقم حساب المستلم الصحيح.");

  const amount = typedNumber(amountText);
  if (!/^\d+(\.\d{1,3})?$/.test(amount) || !Number.isFinite(Number(amount))) {
    throw new Error("أدخل مبلغًا صحيحًا بحد أقصى ثلاث خانات عشرية.");
  }
  if (Number(amount) < SMALLEST_AMOUNT) throw new Error("أقل مبلغ للتحويل هو 100 ريال.");
  return { recipientId, amount };
}
