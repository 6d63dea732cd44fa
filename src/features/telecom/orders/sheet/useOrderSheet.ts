import { useState } from "react";
import { useApp } from "../../../../frame/AppContext";
import { useOneAtATime } from "../../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../../frame/useOwnerCapture";
import { useWorkUnderWay } from "../../../../frame/useWorkUnderWay";
import { rialsText } from "../../../../lib/money";
import { showAlert } from "../../../../platform/alert";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { getAccountScope } from "../../../../services/session/accountScope";
import { readDebtAmount } from "../credit/creditSale";
import type { FollowedCreditSale } from "../credit/followCreditSale";
import { useCreditSale } from "../credit/useCreditSale";
import { CLOSED_MODAL, type ModalConfig, type TelecomOrderDraft } from "../draft";
import {
  BLOCKED_RESULT,
  failedResult,
  pendingResult,
  successResult,
  UNCERTAIN_RESULT,
  uncertainResult,
  unpricedResult,
  withDebtToCome,
  withoutDebt,
  type TelecomExecutionResult,
} from "../executionResult";
import { readOrder } from "../orderInHand";
import { findOrderProblem } from "../orderProblem";
import { orderIdentity, payTelecomOrder } from "../payOrder";
import { classifyReply, getAuthoritativeDeductedAmount, type TelecomOrderReply } from "../reply";
import { buildPayload } from "../request";
import type { ConfirmModalV3Props } from "./ConfirmModalV3";
import { maybeShowAlternative } from "./maybeShowAlternative";
import { readNewPrice } from "./priceGuard";
import { storeBalance, withBalance } from "./walletBalance";

/** One order from its opening to its outcome. */
export function useOrderSheet(props: ConfirmModalV3Props, draft: TelecomOrderDraft) {
  const { modalConfig, setModalConfig, isNorthMode = false, northEnabled = true } = props;
  const { userInfo, setUserInfo } = useApp();
  const scope = getAccountScope(userInfo);

  // The order keeps the number it was opened for, whatever happens to the workspace's field behind it.
  const [phoneData] = useState(modalConfig.phoneData ?? props.phoneData);
  const accountType = modalConfig.accountType || props.accountType || "unknown";
  const order = readOrder(draft, {
    phoneData,
    accountType,
    policy: props.telecomPolicy,
    isNorthMode,
    northEnabled,
    northExchangeRate: props.northExchangeRate,
  });
  const isNorthActive = order.terms.northRate > 0;

  const credit = useCreditSale(scope, order.phone);
  const [isPaidFromSim, setPaidFromSim] = useState(false);
  const [result, setResult] = useState<TelecomExecutionResult | null>(null);
  /** The price that the agent has had time to read: another one may arrive under the finger. */
  const [readPrice, setReadPrice] = useState(order.amounts.expectedWalletAmount);
  const [isExecuting, runAlone] = useOneAtATime();
  useWorkUnderWay(result !== null);
  const captureOwner = useOwnerCapture();
  const chargedAmount = isPaidFromSim ? 0 : order.amounts.expectedWalletAmount;

  function closeModal(): void {
    if (isExecuting && !result) return;
    dismissKeyboard();
    setModalConfig(CLOSED_MODAL);
  }

  /** Tells the agent the first reason why the order cannot be sent as it stands. */
  function validate(): boolean {
    const { isOnCredit, customerName } = credit;
    const debtAmount = readDebtAmount(credit.debtAmount);
    const choices = { isPaidFromSim, isNorthMode, isOnCredit, customerName, debtAmount };
    const problem = findOrderProblem(order, choices);
    if (problem) showAlert(problem.title, problem.message);
    return !problem;
  }

  function handleExecute({ isRetry = false } = {}): void {
    if (isExecuting) return;
    if (props.executionLocked) {
      setResult(BLOCKED_RESULT);
      return;
    }
    if (!validate()) return;
    dismissKeyboard();
    if (!isPaidFromSim && chargedAmount !== readPrice) {
      showNewPrice(chargedAmount);
      return;
    }
    void runAlone(() => execute(isRetry).catch(() => setResult(UNCERTAIN_RESULT)));
  }

  async function execute(isRetry: boolean): Promise<void> {
    const isStillHere = captureOwner();
    const { network, phone, amounts, terms } = order;
    const { northRate } = terms;
    const request = buildPayload({ draft, network, phone, amounts, northRate, isPaidFromSim });
    const sale = credit.startSale(order, orderIdentity(request));
    const reply = await payTelecomOrder({
      scope,
      request,
      price: isPaidFromSim ? "" : rialsText(chargedAmount, 2),
      isRetry,
      isWanted: isStillHere,
      prepare: sale?.keep,
      tell: async (answer) => {
        await tell(answer, sale, isStillHere);
        return isStillHere();
      },
    });
    void sale?.end(reply);
  }

  async function tell(
    reply: TelecomOrderReply,
    sale: FollowedCreditSale | null,
    isStillHere: () => boolean,
  ): Promise<void> {
    const outcome = classifyReply(reply);
    // What was paid is booked whoever is here by now; questions are for the person who pressed.
    if (!isStillHere() && outcome !== "pending" && outcome !== "success") return;

    switch (outcome) {
      case "uncertain":
        setResult(beforeDebt(uncertainResult(reply)));
        break;
      case "price-changed":
        handlePriceGuard(reply);
        break;
      case "pending":
        takeNewBalance(reply);
        setResult(beforeDebt(pendingResult(reply, paidAmount(reply))));
        break;
      case "success":
        takeNewBalance(reply);
        await finish(reply, sale);
        break;
      case "refused": {
        const review = (config: ModalConfig) => isStillHere() && setModalConfig(config);
        if (!maybeShowAlternative(reply, order, phoneData, review)) setResult(failedResult(reply));
      }
    }
  }

  /** A debt is recorded only for a sale that is known to have succeeded. */
  function beforeDebt(open: TelecomExecutionResult): TelecomExecutionResult {
    return credit.isOnCredit ? withDebtToCome(open) : open;
  }

  function paidAmount(reply: TelecomOrderReply): number {
    // The first try may have been paid in the other way.
    if (isPaidFromSim && !reply.resumedAttempt) return 0;
    return getAuthoritativeDeductedAmount(reply, chargedAmount);
  }

  async function finish(reply: TelecomOrderReply, sale: FollowedCreditSale | null): Promise<void> {
    const success = successResult(reply, paidAmount(reply));
    const isDebtRecorded = sale ? await sale.record(reply) : true;
    setResult(isDebtRecorded ? success : withoutDebt(success));
  }

  function takeNewBalance({ newBalance: balance, resumedAttempt }: TelecomOrderReply): void {
    // The first try's balance may be out of date; the log brings the one of today.
    if (resumedAttempt || balance === undefined || balance === null) return;
    setUserInfo((user) => withBalance(user, scope, balance));
    storeBalance(scope, balance).catch(() => undefined);
  }

  /** Nothing is sent at the new price before the agent presses again. */
  function handlePriceGuard(reply: TelecomOrderReply): void {
    if (!reply.telecomPolicy) void API.refreshTelecomPolicy();
    const newPrice = readNewPrice(reply, props.telecomPolicy.revision);
    if (!newPrice) {
      setResult(unpricedResult(reply));
      return;
    }
    setModalConfig((config) => ({ ...config, pkg: config.pkg && { ...config.pkg, ...newPrice } }));
    showNewPrice(newPrice.expectedWalletAmount);
  }

  function showNewPrice(price: number): void {
    credit.followPrice(readPrice, price);
    setReadPrice(price);
    const review = `المبلغ الحالي هو ${rialsText(price, 2)}. راجعه ثم اضغط تنفيذ مرة أخرى.`;
    showAlert("تم تحديث المبلغ", review);
  }

  function retry(): void {
    // A refused order is over: what is still open is an earlier one.
    const isRetry = result?.type === "pending";
    setResult(null);
    handleExecute({ isRetry });
  }

  function dismissResult(): void {
    setResult(null);
    if (!result?.closeAfterDismiss) return;
    if (isNorthActive) (props.onNorthOperationFinish ?? props.onNorthOperationSuccess)?.();
    closeModal();
  }

  return {
    order,
    credit,
    chargedAmount,
    isPaidFromSim,
    isNorthActive,
    isExecuting,
    result,
    handleExecute,
    closeModal,
    dismissResult,
    retry,
    togglePayFromMobile: (isOn: boolean) => {
      setPaidFromSim(isOn);
      if (isOn) credit.setOnCredit(false, 0);
    },
    toggleDebt: (isOn: boolean) => credit.setOnCredit(isOn, chargedAmount),
  };
}

export type OrderSheet = ReturnType<typeof useOrderSheet>;
