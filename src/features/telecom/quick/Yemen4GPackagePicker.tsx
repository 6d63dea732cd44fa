/*
 * Narrows the packages down by size chips, then draws a card for each package of the chosen size.
 * It keeps no state: the size and the package come in as props, and each choice goes back through
 * a callback.
 */
import { StyleSheet, View } from "react-native";
import { withUnit } from "../../../lib/money";
import { SV_SPACE, SVChoiceChips, SVNotice } from "../../../ui";
import { OfferCard } from "./OfferCard";
import { OffersHeading } from "./OffersHeading";
import { formatQuickRechargeMoney, parsePositiveNumber } from "./quickRechargeRules";
import {
  findYemen4gPackagesBySize,
  formatYemen4gSize,
  getYemen4gPackageIdentity,
  listYemen4gPackageSizes,
  type Yemen4gPackage,
} from "./yemen4gPackages";

/**
 * The sizes come smallest first, so with more than 24 of them the largest get no chip.
 */
const MAX_SIZES = 24;

interface Yemen4GPackagePickerProps {
  /** The chosen size as its chip shows it. */
  value: string;
  onChange: (size: string) => void;
  packages: readonly Yemen4gPackage[];
  /**
   * Compared with getYemen4gPackageIdentity and not with the bare offerId, as one offer can be
   * listed both to activate and to renew.
   */
  selectedPackageId: string;
  onSelectPackage: (identity: string) => void;
  loading: boolean;
  error: string;
  onRefresh: () => void;
  disabled: boolean;
}

/** Chooses a package by its size first. */
export default function Yemen4GPackagePicker(props: Yemen4GPackagePickerProps) {
  const { value, packages, selectedPackageId, onSelectPackage, loading, error, disabled } = props;
  // The chips compare these texts with the value prop, so the owner has to keep the size as
  // formatted here, such as "0.488" for 0.48828125.
  const sizes = listYemen4gPackageSizes(packages).slice(0, MAX_SIZES).map(formatYemen4gSize);

  // Searches with the pressed size, because the value prop still holds the previous one. The
  // matches come cheapest first: if "1" matches packages at 90 and 100.56, the one at 90 is
  // selected. The size is reported before the package, so the package stands even if the owner
  // drops its old selection on a new size.
  const chooseSize = (size: string) => {
    props.onChange(size);
    const [cheapest] = findYemen4gPackagesBySize(packages, size);
    if (cheapest) onSelectPackage(getYemen4gPackageIdentity(cheapest));
  };
  return (
    <View style={styles.picker}>
      <OffersHeading
        caption="أحجام الباقات (GB)"
        isLoading={loading}
        disabled={disabled}
        onRefresh={props.onRefresh}
      />
      {sizes.length ? (
        <SVChoiceChips
          label="حجم الباقة"
          layout="page"
          choices={sizes.map((size) => ({ value: size, label: size, disabled }))}
          selected={value}
          onSelect={chooseSize}
        />
      ) : null}
      {loading ? <SVNotice isBusy text="جاري مزامنة الباقات..." /> : null}
      {error ? <SVNotice tone="danger" icon="cloud-offline-outline" text={error} /> : null}
      {findYemen4gPackagesBySize(packages, parsePositiveNumber(value)).map((pkg) => {
        const identity = getYemen4gPackageIdentity(pkg);
        return (
          <OfferCard
            key={identity}
            name={pkg.name}
            details={pkg.categoryTitle}
            price={withUnit(formatQuickRechargeMoney(pkg.basePrice))}
            isSelected={identity === selectedPackageId}
            disabled={disabled}
            onSelect={() => onSelectPackage(identity)}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({ picker: { gap: SV_SPACE[2] } });
