import { useState } from "react";
import type { Region } from "../../../lib/regions";
import { toNumber } from "../../../lib/numbers";
import { API } from "../../../services/api";
import type { NetworkKey } from "../../../services/telecom/operators";
import {
  getTelecomPolicySnapshot,
  type RechargeMode,
  type TelecomPolicy,
} from "../../../services/telecom/policy";
import {
  getRechargeModeByKey,
  getRechargeModes,
  resolveRechargeModeSelection,
  type WalletQuote,
} from "../../../services/telecom/quotes";
import { quoteOrder } from "../orders/pricing";
import type { TelecomOrderReply } from "../orders/reply";
import { amountOrder, type QuickOrder } from "./quickOrder";
import {
  createQuickRechargeUserError,
  formatQuickRechargeMoney,
  normalizeDecimalInput,
  parsePositiveNumber,
  QUICK_RECHARGE_MIN_AMOUNT,
} from "./quickRechargeRules";
import type { QuickSale } from "./quickSale";

/** Any amount, by one of the recharge modes that the policy has for the operator. */
export function useAmountSale(
  phone: string,
  network: NetworkKey | "",
  region: Region,
  policy: TelecomPolicy,
) {
  const [amountText, setAmountText] = useState("");
  const [modeKey, setModeKey] = useState("");

  const modes = getRechargeModes(policy, network);
  // Another operator's choice is dropped: with several modes the agent has to choose.
  const offeredKey = resolveRechargeModeSelection(modes, modeKey);
  if (offeredKey !== modeKey) setModeKey(offeredKey);
  const mode = getRechargeModeByKey(modes, offeredKey);
  const amount = parsePositiveNumber(amountText);
  const quote = mode && priceOf(policy, mode, amount);

  async function prepareOrder(): Promise<QuickOrder> {
    if (!network || !mode) {
      throw createQuickRechargeUserError(
        modes.length > 1 ? "اختر طريقة السداد أولًا." : "السداد غير متاح لهذه الشبكة.",
      );
    }
    if (amount < QUICK_RECHARGE_MIN_AMOUNT) {
      throw createQuickRechargeUserError(`أقل مبلغ للسداد هو ${QUICK_RECHARGE_MIN_AMOUNT} ريال.`);
    }
    const priced = quote ? { mode, quote } : await priceAnew(network, region, modeKey, amount);
    if (!priced.quote || priced.quote.walletAmount <= 0) {
      throw createQuickRechargeUserError("سعر هذه الخدمة غير مضبوط حاليًا من الإدارة.");
    }
    setModeKey(priced.mode.key);
    return amountOrder({ network, phone }, priced.mode, priced.quote);
  }

  async function takeNewPrice(reply: TelecomOrderReply): Promise<string> {
    if (!reply.telecomPolicy) await API.refreshTelecomPolicy();
    const price = toNumber(reply.newWalletAmount || reply.walletAmount);
    const currentAmount = price > 0 ? ` المبلغ الحالي ${formatQuickRechargeMoney(price)} ر.ي.` : "";
    return `تغير مبلغ العملية وتم تحديث البيانات.${currentAmount} راجع المبلغ ثم نفذ مرة أخرى.`;
  }

  const sale: QuickSale = {
    executeLabel: "تنفيذ",
    isReady: mode !== null && amount >= QUICK_RECHARGE_MIN_AMOUNT,
    prepareOrder,
    takeNewPrice,
    afterSale: () => setAmountText(""),
    successText: "تم تنفيذ السداد بنجاح.",
    failureText: "تعذر التنفيذ.",
  };
  return {
    ...sale,
    modes,
    modeKey: offeredKey,
    chooseMode: setModeKey,
    amountText,
    changeAmount: (typed: string) => setAmountText(normalizeDecimalInput(typed)),
    /** 0 when the wallet pays just the amount. */
    differingPrice:
      quote && Math.abs(quote.walletAmount - quote.nominalAmount) > 0.0005 ? quote.walletAmount : 0,
  };
}

export type AmountSale = ReturnType<typeof useAmountSale>;

function priceOf(
  policy: TelecomPolicy,
  { serviceKey }: RechargeMode,
  nominalAmount: number,
): WalletQuote | null {
  return quoteOrder(policy, { serviceKey, nominalAmount });
}

/** Without a price the policy in use is out of date, or the built-in one. */
async function priceAnew(network: NetworkKey, region: Region, wantedKey: string, amount: number) {
  await API.refreshTelecomPolicy();
  const policy = getTelecomPolicySnapshot(region);
  const modes = getRechargeModes(policy, network);
  const mode = getRechargeModeByKey(modes, resolveRechargeModeSelection(modes, wantedKey));
  if (mode) return { mode, quote: priceOf(policy, mode, amount) };
  throw createQuickRechargeUserError(
    modes.length > 1 ? "اختر طريقة السداد مرة أخرى بعد تحديث السياسة." : "السداد غير متاح لهذه الشبكة حاليًا.",
  );
}
