/*
 * Takes one order from its price and checks through payment to the result that the agent reads. A
 * press runs handleExecute, which stops at a lock, a problem or a price not yet read, and
 * otherwise starts execute under runAlone. The payment reports back through show, which takes over
 * a new balance first and changes the sheet only if the screen that began the order is still
 * there. A refusal can lead to a new price, an alternative or a plain result. Retrying an open
 * order passes that order back to the payment instead of starting with the checks again.
 */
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
import { useCreditSale } from "../credit/useCreditSale";
import { CLOSED_MODAL, type ModalConfig, type TelecomOrderDraft } from "../draft";
import {
  acceptedResult,
  BLOCKED_RESULT,
  failedResult,
  refusedResult,
  uncertainResult,
  unpricedResult,
  type TelecomExecutionResult,
} from "../executionResult";
import { readOrder } from "../orderInHand";
import { findOrderProblem } from "../orderProblem";
import type { OrderOutcome, TelecomOrder, TelecomOutcome } from "../outcome";
import { payTelecomOrder } from "../payOrder";
import { readNewPrice } from "../priceGuard";
import { priceGuardResponse, type TelecomOrderReply } from "../reply";
import { buildPayload } from "../request";
import type { ConfirmModalV3Props } from "./ConfirmModalV3";
import { maybeShowAlternative } from "./maybeShowAlternative";
import { storeBalance, withBalance } from "./walletBalance";

/** One order from its opening to its outcome. */
export function useOrderSheet(props: ConfirmModalV3Props, draft: TelecomOrderDraft) {
  const { modalConfig, setModalConfig, isNorthMode = false, northEnabled = true } = props;
  const { userInfo, setUserInfo } = useApp();
  // Ties the credit sale, the payment and the balance updates to one account.
  const scope = getAccountScope(userInfo);

  // The order keeps its number if the one in the workspace's field changes.
  const [phoneData] = useState(modalConfig.phoneData ?? props.phoneData);
  // An empty account type counts as missing here, so it falls through to the workspace's type and
  // then to "unknown".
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
  // Null means that there is no outcome to show. A result can already be set while the run that
  // produced it is still finishing.
  const [result, setResult] = useState<TelecomExecutionResult | null>(null);
  /** The price that the agent has had time to read. A new one needs another press. */
  const [readPrice, setReadPrice] = useState(order.amounts.expectedWalletAmount);
  const [isExecuting, runAlone] = useOneAtATime();
  useWorkUnderWay(result !== null);
  const captureScreen = useOwnerCapture();
  // An order paid from the SIM takes nothing from the wallet. This amount is also where a debt
  // starts.
  const chargedAmount = isPaidFromSim ? 0 : order.amounts.expectedWalletAmount;

  function closeModal(): void {
    // A running order can't be closed before it has a result, or the agent would miss its outcome.
    // Once there is one, closing works even if the run hasn't ended.
    if (isExecuting && !result) return;
    dismissKeyboard();
    setModalConfig(CLOSED_MODAL);
  }

  /** Shows the first reason why the order can't be sent. Returns true if there is none. */
  function validate(): boolean {
    const problem = findOrderProblem(order, { isPaidFromSim, isNorthMode, debtor: credit.debtor });
    if (problem) showAlert(problem.title, problem.message);
    return !problem;
  }

  function handleExecute(): void {
    // The order matters: isLocked replaces the result and validate shows an alert, so neither may
    // happen while an order is running.
    if (isExecuting || isLocked() || !validate()) return;
    dismissKeyboard();
    // If the agent read 349.965 and the charge is now 359.965, this press only shows the new
    // price. That sets readPrice to 359.965, so the next press finds them equal and sends the
    // order.
    if (!isPaidFromSim && chargedAmount !== readPrice) showNewPrice(chargedAmount);
    else void runAlone(execute);
  }

  // Besides answering, this puts up the blocked result when execution is locked.
  function isLocked(): boolean {
    if (props.executionLocked) setResult(BLOCKED_RESULT);
    return props.executionLocked === true;
  }

  async function execute(openOrder?: TelecomOrder): Promise<void> {
    // Captured before the first await, so that the later checks compare with the screen that
    // started this order.
    const isStillHere = captureScreen();
    const { network, phone, amounts, terms } = order;
    const { northRate } = terms;
    // On a first run openOrder is undefined. On a retry it is the open order from the last result.
    await payTelecomOrder({
      scope,
      request: buildPayload({ draft, network, phone, amounts, northRate, isPaidFromSim }),
      debtor: credit.debtor,
      choice: openOrder,
      isWanted: isStillHere,
      show: (outcome) => show(outcome, isStillHere),
    });
  }

  function show(outcome: TelecomOutcome, isStillHere: () => boolean): void {
    // Comes before the check of the screen: the wallet has to show the new balance even if the
    // agent has left the sheet.
    if (outcome.kind === "pending" || outcome.kind === "done") takeNewBalance(outcome);
    if (!isStillHere()) return;
    switch (outcome.kind) {
      case "unsent":
        setResult(failedResult({ error: outcome.reason }));
        break;
      case "open":
        setResult(uncertainResult(outcome));
        break;
      case "pending":
      case "done":
        setResult(acceptedResult(outcome));
        break;
      case "refused":
        showRefusal(outcome, isStillHere);
    }
  }

  function showRefusal(outcome: OrderOutcome, isStillHere: () => boolean): void {
    const { reply } = outcome;
    // Checks the screen again at the time of the call, however late that is, so that a sheet left
    // behind can't open another modal.
    const review = (config: ModalConfig) => isStillHere() && setModalConfig(config);
    // The price guard comes first, and the plain refusal is shown only if there is no alternative
    // either.
    if (priceGuardResponse(reply)) handlePriceGuard(reply);
    else if (!maybeShowAlternative(outcome, order, phoneData, review)) setResult(refusedResult(outcome));
  }

  function takeNewBalance({ reply, isResumed }: OrderOutcome): void {
    // Only a missing balance is skipped; a balance of 0 is taken over.
    const { newBalance: balance } = reply;
    // A resumed order's reply may be an old one; the operations log brings the balance of today.
    if (isResumed || balance === undefined || balance === null) return;
    // The updater gets the current user, which may have changed during the payment. The scope
    // keeps the balance out of another account.
    setUserInfo((user) => withBalance(user, scope, balance));
    // A failed write is ignored, since the balance in memory has been updated and the order's
    // result doesn't depend on it.
    storeBalance(scope, balance).catch(() => undefined);
  }

  /** Nothing is sent at the new price before the agent presses again. */
  function handlePriceGuard(reply: TelecomOrderReply): void {
    // Not awaited: the price below is read from this reply, whatever the refresh brings.
    if (!reply.telecomPolicy) void API.refreshTelecomPolicy();
    const newPrice = readNewPrice(reply, props.telecomPolicy.revision);
    if (!newPrice) {
      setResult(unpricedResult(reply));
      return;
    }
    // Merges the price into the configuration as it is now. An order without a package stays
    // without one.
    setModalConfig((config) => ({ ...config, pkg: config.pkg && { ...config.pkg, ...newPrice } }));
    // The order in this closure still has the old price, so the new one is passed on directly.
    showNewPrice(newPrice.expectedWalletAmount);
  }

  function showNewPrice(price: number): void {
    // The old price goes along so that a debt still equal to it can be told from an amount the
    // agent typed.
    credit.followPrice(readPrice, price);
    setReadPrice(price);
    const review = `المبلغ الحالي هو ${rialsText(price, 2)}. راجعه ثم اضغط تنفيذ مرة أخرى.`;
    showAlert("تم تحديث المبلغ", review);
  }

  function retry(): void {
    // With an open order the checks and the price comparison are skipped, and only the lock can
    // stop it. Without one, the retry is like a fresh press.
    const openOrder = result?.openOrder;
    setResult(null);
    if (!openOrder) handleExecute();
    else if (!isLocked()) void runAlone(() => execute(openOrder));
  }

  function dismissResult(): void {
    setResult(null);
    // This closure still holds the dismissed result after setResult(null). That is why its flag
    // can be read here, and why closeModal isn't stopped by a run that is just ending.
    if (!result?.closeAfterDismiss) return;
    // Only one of the two callbacks is called, and onNorthOperationFinish takes precedence.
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
      // An order paid from the SIM can't stay on credit. Switching back doesn't restore the debt.
      if (isOn) credit.setOnCredit(false, 0);
    },
    toggleDebt: (isOn: boolean) => credit.setOnCredit(isOn, chargedAmount),
  };
}

export type OrderSheet = ReturnType<typeof useOrderSheet>;
