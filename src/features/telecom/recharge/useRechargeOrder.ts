/*
 * Takes a typed amount and the chosen mode to either an alert or an open execution sheet. Each
 * render computes a quote from the terms at hand, and a press opens the sheet with it straight
 * away. Without a quote, the press fetches the policy again, prices by the new terms and then
 * opens or reports. Both routes end in the same `open`, so the draft is built in one place.
 */
import { useLatestOnly } from "../../../frame/useLatestOnly";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { positiveNumber } from "../../../lib/numbers";
import { readAmount } from "../../../lib/typedAmount";
import { showAlert } from "../../../platform/alert";
import { dismissKeyboard } from "../../../platform/keyboard";
import { getTelecomPolicySnapshot, type RechargeMode } from "../../../services/telecom/policy";
import {
  getRechargeModeByKey,
  resolveRechargeModeSelection,
  type WalletQuote,
} from "../../../services/telecom/quotes";
import { captureAttention } from "../../../ui/attention";
import type { SetModalConfig } from "../orders/draft";
import type { OrderProblem } from "../orders/orderProblem";
import {
  buildRechargeDraft,
  CANNOT_PRICE,
  findRechargeProblem,
  NOT_OFFERED,
  offeredModes,
  quoteRecharge,
  type RechargeTerms,
} from "./rechargeOrder";
import { fetchTelecomPolicy, useMissingModes } from "../useTelecomPolicy";
import { useRechargeMode } from "./useRechargeMode";

const NO_PRICE: OrderProblem = { title: "تعذر التجهيز", message: "مبلغ هذه الخدمة غير متاح حاليًا." };

interface PricedRecharge {
  mode: RechargeMode;
  quote: WalletQuote;
}

/**
 * A priced recharge has no title, so the presence of that key is enough to tell the two results
 * apart.
 */
const isProblem = (result: PricedRecharge | OrderProblem): result is OrderProblem => "title" in result;

const report = ({ title, message }: OrderProblem) => showAlert(title, message);

/** Prices the recharge by the server's current policy. */
async function priceByCurrentPolicy(
  terms: RechargeTerms,
  modeKey: string,
  nominalAmount: number,
): Promise<PricedRecharge | OrderProblem> {
  // The reply isn't used directly: the snapshot is read after the wait, so these two steps must
  // stay in this order. A rejected fetch leaves the function here and is turned into a problem by
  // `prepare`.
  await fetchTelecomPolicy();
  const policy = getTelecomPolicySnapshot(terms.policy.sessionRegion);
  // In north mode the fresh rate wins, and the rate from the terms stays in use if the policy
  // gives none. Outside north mode the rate is 0.
  const northRate = terms.isNorthMode
    ? positiveNumber(policy.crossRegion.exchangeRate) || terms.northRate
    : 0;
  const newTerms = { ...terms, policy, northRate };

  const modes = offeredModes(newTerms);
  // The key was chosen before the wait, so it is resolved again among the modes that the new
  // policy offers.
  const mode = getRechargeModeByKey(modes, resolveRechargeModeSelection(modes, modeKey));
  // Asking for another choice makes sense only with several modes on offer; otherwise the general
  // message is returned.
  if (!mode) {
    const chooseAgain = "اختر طريقة السداد مرة أخرى بعد تحديث البيانات.";
    return modes.length > 1 ? { title: NOT_OFFERED.title, message: chooseAgain } : NOT_OFFERED;
  }
  const quote = quoteRecharge(newTerms, mode, nominalAmount);
  return quote ? { mode, quote } : NO_PRICE;
}

/** One recharge from its amount and mode to the execution sheet. */
export function useRechargeOrder(terms: RechargeTerms, amount: string, setModalConfig: SetModalConfig) {
  const { phone, network } = terms.phoneData;
  const modes = offeredModes(terms);
  useMissingModes(modes, phone, network);
  const { mode, modeKey, chooseMode } = useRechargeMode(modes, phone);
  // Fractions are cut, not rounded: 150.9 is quoted and checked as 150.
  const nominalAmount = Math.trunc(readAmount(amount));
  const quote = quoteRecharge(terms, mode, nominalAmount);
  const [isPreparing, runAlone] = useOneAtATime();
  const startPreparing = useLatestOnly();

  function open({ mode: pricedMode, quote: price }: PricedRecharge): void {
    // The new policy may have led to another mode than the selected one, so the selection follows
    // the mode that was priced.
    chooseMode(pricedMode.key);
    setModalConfig({
      visible: true,
      accountType: "none",
      phoneData: terms.phoneData,
      pkg: buildRechargeDraft(pricedMode, price),
    });
  }

  async function prepare(): Promise<void> {
    const isOpen = startPreparing();
    const isUserIdle = captureAttention();
    const result = await priceByCurrentPolicy(terms, modeKey, nominalAmount).catch(() => CANNOT_PRICE);
    // Both checks come after the wait. If either fails, neither an alert nor a sheet appears.
    if (!isOpen() || !isUserIdle()) return;
    if (isProblem(result)) report(result);
    else open(result);
  }

  function openConfirm(): void {
    if (isPreparing) return;
    dismissKeyboard();
    // A known problem is reported before anything is priced or fetched.
    const problem = findRechargeProblem(terms, mode, nominalAmount);
    if (problem) report(problem);
    else if (mode && quote) open({ mode, quote });
    else void runAlone(prepare);
  }

  return {
    modes,
    modeKey,
    chooseMode,
    nominalAmount,
    quote,
    isPreparing,
    canContinue: !isPreparing && !findRechargeProblem(terms, mode, nominalAmount),
    openConfirm,
  };
}
