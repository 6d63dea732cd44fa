import { useEffect, useEffectEvent } from "react";
import type { Region } from "../../../lib/regions";
import { LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";
import { usePhoneChange } from "../numbers/usePhoneChange";
import { usePhoneInput } from "../numbers/usePhoneInput";
import type { useTelecomCatalog } from "../useTelecomCatalog";
import { useTelecomPolicy } from "../useTelecomPolicy";
import { quickOrderKind } from "./quickOrder";
import {
  createQuickRechargeUserError,
  detectQuickRechargeNetwork,
  validateQuickRechargePhone,
} from "./quickRechargeRules";
import { useAmountSale } from "./useAmountSale";
import { useFixedCreditSale } from "./useFixedCreditSale";
import { useQuickExecution } from "./useQuickExecution";
import { useYemen4gSale } from "./useYemen4gSale";

/** One opening of the sheet: the number, what it can be recharged with, and how the order ended. */
export function useQuickRecharge(
  region: Region,
  catalog: ReturnType<typeof useTelecomCatalog>,
  onDone?: () => void,
) {
  const phoneInput = usePhoneInput();
  const { phone } = phoneInput.phoneData;
  const { isBusy, result, clearResult, run } = useQuickExecution(onDone);
  const policy = useTelecomPolicy(region);

  const network = detectQuickRechargeNetwork(phone);
  const kind = quickOrderKind(network, region);
  const amount = useAmountSale(phone, kind === "amount" ? network : "", region, policy);
  const credit = useFixedCreditSale(phone, network, region, catalog);
  const yemen4g = useYemen4gSale(phone, catalog);
  const sale = { amount, credit, yemen4g }[kind ?? "amount"];
  const isComplete = phone.length === LOCAL_PHONE_LENGTH;

  usePhoneChange(phone, (isNextNumber) => {
    clearResult();
    if (!isNextNumber) return;
    // If the last order was refused, its amount is still there, and this sheet asks for no confirmation.
    amount.clearChoice();
    credit.clearChoice();
    yemen4g.clearChoice();
  });

  // Loaded once per network, as the catalogue may not have the needed entries at all.
  const loadMissingEntries = useEffectEvent(() => {
    const isMissing =
      (kind === "credit" && !credit.categories.length) || (kind === "yemen4g" && !yemen4g.packages.length);
    if (isMissing && !catalog.isLoading) void catalog.load();
  });
  useEffect(() => loadMissingEntries(), [network]);

  return {
    phoneInput,
    phone,
    network,
    kind,
    amount,
    credit,
    yemen4g,
    isComplete,
    isBusy,
    result,
    executeLabel: sale.executeLabel,
    priceRevision: sale.priceRevision,
    canExecute: isComplete && sale.isReady && !result?.isSold,
    /** After a change, the last outcome no longer matches the form. */
    clearResult,
    execute: () =>
      run(sale, async () => {
        const problem = validateQuickRechargePhone(phone);
        if (problem) throw createQuickRechargeUserError(problem);
        return sale.prepareOrder();
      }),
  };
}

export type QuickRecharge = ReturnType<typeof useQuickRecharge>;
