/*
 * Holds the rules of a direct recharge, apart from any screen: which modes are offered, what the
 * wallet pays, what stands in the way and what the order draft contains. The functions take the
 * same terms, so that modes, price and checks agree on the number and the route. A recharge goes
 * from offeredModes to a chosen mode, then to quoteRecharge, and its quote feeds
 * buildRechargeDraft. Nothing here keeps state.
 */
import { toNumber } from "../../../lib/numbers";
import { LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";
import {
  SETTLEMENT_MODE_REGIONAL,
  SETTLEMENT_MODE_SOUTH_TO_NORTH,
  type RechargeMode,
  type TelecomPolicy,
} from "../../../services/telecom/policy";
import { getRechargeModes, type WalletQuote } from "../../../services/telecom/quotes";
import type { PhoneData } from "../numbers/phoneData";
import type { TelecomOrderDraft } from "../orders/draft";
import type { OrderProblem } from "../orders/orderProblem";
import { quoteOrder } from "../orders/pricing";
import { AMOUNT_TOO_LOW, QUICK_RECHARGE_MIN_AMOUNT } from "../quick/quickRechargeRules";

/**
 * Keep these within RECHARGE_AMOUNT_LIMITS, as the chips put them into the field without that
 * check.
 */
export const RECHARGE_QUICK_AMOUNTS = [100, 200, 500, 1000, 2000];

/** Whole rials only. The quick recharge has limits of its own. */
export const RECHARGE_AMOUNT_LIMITS = { wholeDigits: 6, decimals: 0 };

export interface RechargeTerms {
  phoneData: PhoneData;
  policy: TelecomPolicy;
  isNorthMode: boolean;
  /** 0 when the north cannot be used for the number. */
  northRate: number;
}

/**
 * The same network can have different modes for the regional route and the route through the
 * north, so a change of route may invalidate a chosen mode.
 */
export function offeredModes({ phoneData, policy, isNorthMode }: RechargeTerms): RechargeMode[] {
  const settlementMode = isNorthMode ? SETTLEMENT_MODE_SOUTH_TO_NORTH : SETTLEMENT_MODE_REGIONAL;
  return getRechargeModes(policy, phoneData.network, settlementMode);
}

export function quoteRecharge(
  { policy, isNorthMode, northRate }: RechargeTerms,
  mode: RechargeMode | null,
  nominalAmount: number,
): WalletQuote | null {
  // A regional price would be wrong for an order through the north.
  if (!mode || (isNorthMode && northRate <= 0)) return null;
  return quoteOrder(policy, { serviceKey: mode.serviceKey, nominalAmount }, northRate);
}

/** True if the wallet pays another amount than the operator credits. */
export function isPriceDifferent({ walletAmount, nominalAmount }: WalletQuote): boolean {
  // The tolerance absorbs rounding noise: for 500 rials a wallet amount of 500.0004 counts as
  // equal, while 500.001 counts as different and is shown.
  return Math.abs(walletAmount - nominalAmount) > 0.0005;
}

export const NOT_OFFERED: OrderProblem = {
  title: "غير متاح",
  message: "السداد المباشر غير متاح لهذه الشبكة في المسار الحالي.",
};

export const CANNOT_PRICE: OrderProblem = {
  title: "تعذر التجهيز",
  message: "تعذر تجهيز مبلغ الخدمة الحالي. تحقق من الاتصال ثم أعد المحاولة.",
};

/** The first reason why the recharge cannot go on to its confirmation. */
export function findRechargeProblem(
  terms: RechargeTerms,
  mode: RechargeMode | null,
  nominalAmount: number,
): OrderProblem | null {
  // The order matters, as each check relies on those before it. A number without a known network
  // gets that message even if it is also too short.
  const { phone, network } = terms.phoneData;
  if (!network) return { title: "راجع الرقم", message: "تعذر تحديد شبكة مدعومة." };
  if (phone.length !== LOCAL_PHONE_LENGTH) {
    return { title: "راجع الرقم", message: "أدخل رقم هاتف صحيحًا مكونًا من 9 أرقام." };
  }
  // Must come before the modes are looked at, or a policy that failed to load could be reported as
  // a service that is not offered.
  if (!terms.policy.loaded) {
    return { title: "تعذر التجهيز", message: "تعذر تحميل طرق السداد. أعد المحاولة." };
  }
  if (!offeredModes(terms).length) return NOT_OFFERED;
  if (!mode) return { title: "طريقة السداد", message: "اختر طريقة السداد أولًا." };
  // The minimum itself is accepted.
  if (nominalAmount < QUICK_RECHARGE_MIN_AMOUNT) {
    return { title: "راجع المبلغ", message: AMOUNT_TOO_LOW };
  }
  // The same condition makes quoteRecharge return null, so this gives the agent the reason for a
  // missing price.
  if (terms.isNorthMode && terms.northRate <= 0) {
    return { title: "تعذر التجهيز", message: "تعذر تجهيز هذه العملية حاليًا. أعد المحاولة." };
  }
  return null;
}

/**
 * Needs a chosen mode and a quote, so callers must deal with null first. The quote's policy
 * revision travels with its price, which ties the two together.
 */
export function buildRechargeDraft(mode: RechargeMode, quote: WalletQuote): TelecomOrderDraft {
  const { nominalAmount, walletAmount, policyRevision } = quote;
  // With a nominal amount of 1000 and a wallet amount of 980, the base, provider and entered
  // amounts are 1000, and both wallet fields are 980. The mode's unit rate is used only if the
  // quote has none or 0.
  return {
    name: mode.label,
    isRecharge: true,
    rechargeMode: mode.key,
    basePrice: nominalAmount,
    providerAmount: nominalAmount,
    customerEnteredAmount: nominalAmount,
    dynamicLoan: 0,
    serviceKey: mode.serviceKey,
    walletPreview: walletAmount,
    expectedWalletAmount: walletAmount,
    policyRevision,
    unitRate: quote.unitRate || toNumber(mode.unitRate),
  };
}
