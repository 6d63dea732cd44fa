/*
 * Puts the choice of a currency and its network above the amount field. It keeps no state: the
 * selection, the amount and the loading flag come from the parent, and changes go back through the
 * callbacks.
 */
import { CryptoAssetSelector } from "../currencies/CryptoAssetSelector";
import type { CryptoService } from "../wallet/records";
import { AmountField } from "./AmountField";
import { LoadingLine } from "./LoadingLine";

interface CurrencyAndAmountProps {
  /** Null while they are loading, or if that has failed. */
  services: readonly CryptoService[] | null;
  selected: CryptoService | null;
  onSelect: (service: CryptoService) => void;
  searchPlaceholder: string;
  isLoading: boolean;
  loadingText: string;
  amount: string;
  onChangeAmount: (amount: string) => void;
  onFieldFocus: () => void;
  disabled: boolean;
}

/** The fields that a deposit and a transfer of dollars share: currency, network and amount. */
export function CurrencyAndAmount({
  services,
  selected,
  onSelect,
  searchPlaceholder,
  isLoading,
  loadingText,
  amount,
  onChangeAmount,
  onFieldFocus,
  disabled,
}: CurrencyAndAmountProps) {
  // Loading takes precedence over services that are already there. With neither, only the amount
  // field is left, and the reason for that is up to the parent to show. The amount field stands
  // outside this choice, so it stays mounted while the part above it changes.
  return (
    <>
      {isLoading ? (
        <LoadingLine text={loadingText} />
      ) : services ? (
        <CryptoAssetSelector
          services={services}
          selected={selected}
          onSelect={onSelect}
          searchPlaceholder={searchPlaceholder}
          onFieldFocus={onFieldFocus}
          disabled={disabled}
        />
      ) : null}
      <AmountField
        label="المبلغ بالدولار"
        unit="USD"
        value={amount}
        onChange={onChangeAmount}
        onFocus={onFieldFocus}
        disabled={disabled}
      />
    </>
  );
}
