/*
 * Offers the preset recharge amounts as chips and passes the pressed one on as text; the entered
 * amount is also compared as text, so 500 matches the chip "500" and 300 matches none.
 */
import { formatNumber } from "../../../lib/numbers";
import { SVChoiceChips } from "../../../ui";
import { RECHARGE_QUICK_AMOUNTS } from "./rechargeOrder";

interface QuickAmountChipsProps {
  /** The amount that is entered now, in rials. */
  amount: number;
  disabled: boolean;
  onSelect: (amount: string) => void;
}

export function QuickAmountChips({ amount, disabled, onSelect }: QuickAmountChipsProps) {
  return (
    <SVChoiceChips
      label="مبالغ سريعة"
      layout="fill"
      choices={RECHARGE_QUICK_AMOUNTS.map((value) => ({
        value: String(value),
        label: formatNumber(value, 0),
        disabled,
      }))}
      selected={String(amount)}
      onSelect={onSelect}
    />
  );
}
