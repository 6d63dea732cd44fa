import { roundMoney } from "../../../lib/money";
import { amountFieldText, readAmount } from "../../../lib/typedAmount";

const LIMITS = { wholeDigits: 9, decimals: 3 };

/** The text of an amount field after a change. */
export const moneyFieldText = (entered: string) => amountFieldText(entered, LIMITS);

/** 0 when nothing usable was typed. */
export const parseMoneyInput = (typed: string) => roundMoney(readAmount(typed));
