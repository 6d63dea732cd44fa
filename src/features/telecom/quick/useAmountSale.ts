/*
 * Runs the sale of a freely typed amount. The amount's text is the state kept here; the mode and
 * the quote are worked out from the policy at each render. An order is sent only at a price that
 * was already quoted. If there is none, or the server reports a new one, the policy is refreshed
 * and the agent gets a text asking for another press.
 */
import { useState } from "react";
import { withUnit } from "../../../lib/money";
import { positiveNumber } from "../../../lib/numbers";
import type { Region } from "../../../lib/regions";
import { amountFieldText } from "../../../lib/typedAmount";
import { API } from "../../../services/api";
import { hasFailed } from "../../../services/replies";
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
import { CANNOT_PRICE, isPriceDifferent } from "../recharge/rechargeOrder";
import { useRechargeMode } from "../recharge/useRechargeMode";
import { fetchTelecomPolicy, useMissingModes } from "../useTelecomPolicy";
import { amountOrder, type QuickOrder } from "./quickOrder";
import {
  AMOUNT_TOO_LOW,
  createQuickRechargeUserError,
  formatQuickRechargeMoney,
  parsePositiveNumber,
  QUICK_RECHARGE_AMOUNT_LIMITS,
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
  // Kept as text, because a number would lose the point of "5." while the user is still typing.
  const [amountText, setAmountText] = useState("");
  const modes = getRechargeModes(policy, network);
  useMissingModes(modes, phone, network);
  const { mode, modeKey, chooseMode } = useRechargeMode(modes, phone);
  const amount = parsePositiveNumber(amountText);
  // Follows from the policy, the mode and the amount, so a refreshed policy changes the price
  // without further steps. It is null without a mode.
  const quote = mode && priceOf(policy, mode, amount);

  async function prepareOrder(): Promise<QuickOrder> {
    // With several modes the user still has to choose one; otherwise the network has nothing to
    // sell.
    if (!network || !mode) {
      throw createQuickRechargeUserError(
        modes.length > 1 ? "اختر طريقة السداد أولًا." : "السداد غير متاح لهذه الشبكة.",
      );
    }
    if (amount < QUICK_RECHARGE_MIN_AMOUNT) {
      throw createQuickRechargeUserError(AMOUNT_TOO_LOW);
    }
    // Covers a missing quote as well as a price of 0. This branch ends in an error even when a
    // price is found.
    if (!quote?.walletAmount) {
      // The agent hasn't seen this price yet, so it needs another press.
      const price = await findPrice(network, region, modeKey, amount);
      throw createQuickRechargeUserError(askForReview("تم تحديث الأسعار.", price));
    }
    return amountOrder({ network, phone }, mode, quote);
  }

  // The policy is only fetched if the reply doesn't bring one. An unusable amount becomes 0, and
  // the text then leaves the price out.
  async function takeNewPrice(reply: TelecomOrderReply): Promise<string> {
    if (!reply.telecomPolicy) await API.refreshTelecomPolicy();
    const price = positiveNumber(reply.newWalletAmount || reply.walletAmount);
    return askForReview("تغير مبلغ العملية وتم تحديث البيانات.", price);
  }

  // isReady doesn't ask for a quote. Otherwise the button could stay blocked without a price, and
  // prepareOrder would never get to refresh the policy.
  const sale: QuickSale = {
    executeLabel: "تنفيذ",
    priceRevision: policy.revision,
    isReady: mode !== null && amount >= QUICK_RECHARGE_MIN_AMOUNT,
    prepareOrder,
    takeNewPrice,
    // Clears the amount but leaves the recharge mode as it is.
    clearChoice: () => setAmountText(""),
    successText: "تم تنفيذ السداد بنجاح.",
    failureText: "تعذر التنفيذ.",
  };
  return {
    ...sale,
    modes,
    modeKey,
    chooseMode,
    amountText,
    changeAmount: (typed: string) => setAmountText(amountFieldText(typed, QUICK_RECHARGE_AMOUNT_LIMITS)),
    /** 0 if the wallet pays the same amount. */
    differingPrice: quote && isPriceDifferent(quote) ? quote.walletAmount : 0,
  };
}

/**
 * Both the render and findPrice get their price here, so they can't calculate it differently.
 */
function priceOf(
  policy: TelecomPolicy,
  { serviceKey }: RechargeMode,
  nominalAmount: number,
): WalletQuote | null {
  return quoteOrder(policy, { serviceKey, nominalAmount });
}

function askForReview(whatHappened: string, price: number): string {
  const currentAmount = price ? ` المبلغ الحالي ${withUnit(formatQuickRechargeMoney(price))}.` : "";
  return `${whatHappened}${currentAmount} راجع المبلغ ثم نفذ مرة أخرى.`;
}

/** Refreshes the policy first: if it has no price, it is out of date or the built-in one. */
async function findPrice(
  network: NetworkKey,
  region: Region,
  wantedKey: string,
  amount: number,
): Promise<number> {
  // The policy held by the hook dates from the last render, so the snapshot is read again after
  // the fetch. The wanted mode is looked up anew, as the refreshed policy may no longer have it.
  const refreshed = await fetchTelecomPolicy();
  const policy = getTelecomPolicySnapshot(region);
  const modes = getRechargeModes(policy, network);
  const mode = getRechargeModeByKey(modes, resolveRechargeModeSelection(modes, wantedKey));
  const price = mode && priceOf(policy, mode, amount)?.walletAmount;
  if (price) return price;

  // The order of these errors matters. After a failed fetch, a missing mode or price may only be
  // due to old data, so the failure is reported first. The last error is left for a mode that
  // exists but has no price.
  if (hasFailed(refreshed)) throw createQuickRechargeUserError(CANNOT_PRICE.message);
  if (!mode) {
    throw createQuickRechargeUserError(
      modes.length > 1
        ? "اختر طريقة السداد مرة أخرى بعد تحديث السياسة."
        : "السداد غير متاح لهذه الشبكة حاليًا.",
    );
  }
  throw createQuickRechargeUserError("سعر هذه الخدمة غير مضبوط حاليًا من الإدارة.");
}
