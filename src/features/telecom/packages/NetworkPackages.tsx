/*
 * Builds the packages tab of one network from the phone number, the line's query and the catalog.
 * One line object, derived on each render, supplies the terms for the active offers, the list and
 * the order. Activating and renewing meet in openConfirm, which opens the confirmation or tells
 * the agent why there is none; no order is sent from here.
 */
import { StyleSheet, View } from "react-native";
import { showAlert } from "../../../platform/alert";
import { dismissKeyboard } from "../../../platform/keyboard";
import type { NetworkKey } from "../../../services/telecom/operators";
import { SV_SPACE, SVChoiceChips, SVNotice, SVSpinner, useSVTheme } from "../../../ui";
import { activeNorthRate } from "../orders/pricing";
import type { useTelecomCatalog } from "../useTelecomCatalog";
import { listActiveOffers, type ActiveOfferEntry, type ListedPackage } from "./activeOffers";
import { ActiveOffersStrip } from "./ActiveOffersStrip";
import { accountLock, lineAccountType, orderPackage, type PackageLine } from "./openPackage";
import { buildPackageActionState } from "./packageAction";
import type { PackageCategory, TelecomPackage } from "./packageCatalog";
import { buildPackageFilterOptions } from "./packageFilters";
import { listPackageGroups } from "./packageGroups";
import { PackageList } from "./PackageList";
import type { PackagesTabV3Props } from "./PackagesTabV3";
import { usePackageView } from "./usePackageView";

interface NetworkPackagesProps extends PackagesTabV3Props {
  network: NetworkKey;
  /**
   * Loaded by the parent. This component reads it and asks for a reload after an error.
   */
  catalog: ReturnType<typeof useTelecomCatalog>;
}

export function NetworkPackages(props: NetworkPackagesProps) {
  const { colors } = useSVTheme();
  const { phoneData, network, queryInfo, setModalConfig, telecomPolicy: policy, catalog } = props;
  const { isNorthMode = false, northEnabled = true, northExchangeRate = 0 } = props;
  const view = usePackageView(phoneData);

  const accountType = lineAccountType(phoneData, queryInfo, view.chosenType);
  const northRate = activeNorthRate({ isNorthMode, northEnabled, northExchangeRate });
  const line: PackageLine = { network, phone: phoneData.phone, accountType, queryInfo, policy, northRate };

  // Only a successful query of a "ym" line can lock the account type. In all other cases both
  // kinds of billing stay open to choice.
  const isQueried = network === "ym" && queryInfo.state === "success";
  const lock = isQueried ? accountLock(accountType) : "none";
  const isBillingFilter = view.filter === "prepaid" || view.filter === "postpaid";
  // If the agent chose "prepaid" and the lock is "postpaid", the filter becomes "postpaid". Other
  // filters are kept. The choice in the view isn't overwritten, so it applies again once the lock
  // is gone.
  const filter = isBillingFilter && lock !== "none" ? lock : view.filter;
  // The lock is passed separately because a filter that isn't about billing doesn't carry the
  // account type.
  const groups = listPackageGroups(catalog.catalog, network, filter, lock);

  function openConfirm(listed: ListedPackage, actionType: "activate" | "renew"): void {
    const order = orderPackage(listed, line, actionType);
    // orderPackage returns either a modal configuration or a title and message. Only the
    // configuration has "visible", which tells the two apart.
    if ("visible" in order) setModalConfig(order);
    else showAlert(order.title, order.message);
  }

  // Not part of the list's properties, so that a typed letter doesn't redraw the cards.
  function activate(pkg: TelecomPackage, category: PackageCategory): void {
    dismissKeyboard();
    openConfirm({ pkg, category }, "activate");
  }

  function renew({ listed, displayName }: ActiveOfferEntry): void {
    // The order gets the name shown on the active offer, not the catalog's. It is set on a copy,
    // so the catalog entry stays as it was.
    if (listed) openConfirm({ ...listed, pkg: { ...listed.pkg, name: displayName } }, "renew");
    else {
      // Without a catalog entry there is no package to build an order from.
      showAlert("تعذر التجديد", "هذه الباقة النشطة غير موجودة في الكتالوج الحالي. حدّث الباقات قبل التجديد.");
    }
  }

  // The active offers stand outside the choice between spinner, error and list, so they stay
  // visible while the catalog loads or fails. Loading is tested first, so a retry shows the
  // spinner even if the old error is still set.
  return (
    <View style={styles.tab}>
      <SVChoiceChips
        label="تصفية الباقات"
        layout="page"
        choices={buildPackageFilterOptions({ activeFilter: filter, lockedAccountType: lock }).map(
          ({ key, ...chip }) => ({ ...chip, value: key }),
        )}
        selected={filter}
        onSelect={view.chooseFilter}
      />
      <ActiveOffersStrip
        offers={listActiveOffers(queryInfo.data, catalog.catalog, network)}
        line={line}
        isLoading={catalog.isLoading}
        onRenew={renew}
      />
      {catalog.isLoading ? (
        <SVSpinner label="جاري تحميل الباقات" color={colors.primary} style={styles.loading} />
      ) : catalog.error ? (
        <SVNotice
          tone="danger"
          icon="cloud-offline-outline"
          text={catalog.error}
          onRetry={() => void catalog.load(true)}
        />
      ) : (
        <PackageList
          groups={groups}
          searchText={props.packageSearchQuery.trim()}
          openIds={view.openIds}
          onToggleCategory={view.toggleCategory}
          action={buildPackageActionState({ network, cleanPhone: phoneData.phone, queryInfo })}
          terms={line}
          onOpen={activate}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tab: { gap: SV_SPACE[3] },
  loading: { paddingVertical: SV_SPACE[8] },
});
