/*
 * Lists the fixed amounts as cards, of which one is selected, with a heading that reloads them and
 * the price below. Categories and selection come from the recharge object, while loading state and
 * error come from the parent. Choosing a card closes the keyboard, stores the choice and clears
 * the last outcome.
 */
import { StyleSheet, View } from "react-native";
import { withUnit } from "../../../lib/money";
import { dismissKeyboard } from "../../../platform/keyboard";
import { SV_SPACE, SVNotice } from "../../../ui";
import { getFixedCreditPackageIdentity } from "./fixedCredit";
import { OfferCard } from "./OfferCard";
import { OffersHeading } from "./OffersHeading";
import { formatQuickRechargeMoney } from "./quickRechargeRules";
import type { QuickRecharge } from "./useQuickRecharge";
import { WalletPrice } from "./WalletPrice";

interface FixedCreditPickerProps {
  recharge: QuickRecharge;
  isLoading: boolean;
  error: string;
  onRefresh: () => void;
}

/** The amounts of an operator that only accepts fixed ones. */
export function FixedCreditPicker({ recharge, isLoading, error, onRefresh }: FixedCreditPickerProps) {
  const { credit, isBusy, clearResult } = recharge;
  // Notices appear only while there are no categories: a busy one during loading, afterwards the
  // error or a default text. Categories that are already there stay visible during a reload.
  const isEmpty = !credit.categories.length;
  return (
    <View style={styles.picker}>
      <OffersHeading caption="فئات السداد" isLoading={isLoading} disabled={isBusy} onRefresh={onRefresh} />
      {isEmpty && isLoading ? <SVNotice isBusy text="جاري تحميل فئات السداد..." /> : null}
      {isEmpty && !isLoading ? (
        <SVNotice tone="danger" text={error || "لا توجد فئات سداد متاحة لهذه الشبكة في منطقتك."} />
      ) : null}
      {credit.categories.map((category) => {
        // Serves as React key and as the value to choose by, whereas the selected card is found by
        // comparing the objects themselves.
        const id = getFixedCreditPackageIdentity(category);
        return (
          <OfferCard
            key={id}
            name={category.name}
            details={`الخصم ${withUnit(formatQuickRechargeMoney(category.price))}`}
            isSelected={category === credit.selected}
            disabled={isBusy}
            onSelect={() => {
              dismissKeyboard();
              credit.choose(id);
              clearResult();
            }}
          />
        );
      })}
      <WalletPrice price={credit.selected?.price ?? 0} />
    </View>
  );
}

const styles = StyleSheet.create({ picker: { gap: SV_SPACE[2] } });
