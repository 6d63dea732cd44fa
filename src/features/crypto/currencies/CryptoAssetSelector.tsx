/*
 * Narrows the offered services by a search text and reports the pressed currency or network
 * through `onSelect`. The selection belongs to the parent; only the search text is kept here.
 * Currency chips come from the services that match the search, while network cards come from the
 * selected currency, so a search can leave the selected pair out of sight. The notices at the end
 * cover that case.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { text } from "../../../lib/text";
import { row, SearchBox, SV_SPACE, SVNotice, SVText } from "../../../ui";
import { coinText } from "../parts/figures";
import type { CryptoService } from "../wallet/records";
import { CurrencyChips } from "./CurrencyChips";
import { NetworkCards } from "./NetworkCards";
import { filterCryptoServices, isSameService, sortCryptoServices } from "./serviceOrder";

interface CryptoAssetSelectorProps {
  services?: readonly CryptoService[];
  /**
   * With null and services on offer, a warning asks for a new choice. With null and an empty list,
   * nothing is said.
   */
  selected?: CryptoService | null;
  /** Called for every press, also on the selected one. */
  onSelect: (service: CryptoService) => void;
  searchPlaceholder?: string;
  onFieldFocus?: () => void;
  disabled?: boolean;
}

/** Lets the user choose a currency and the network that transfers it. */
export function CryptoAssetSelector({
  services = [],
  selected = null,
  onSelect,
  searchPlaceholder = "ابحث عن عملة أو شبكة",
  onFieldFocus,
  disabled = false,
}: CryptoAssetSelectorProps) {
  const [search, setSearch] = useState("");
  const query = text(search).toUpperCase();
  const offered = sortCryptoServices(services);
  const matching = filterCryptoServices(services, query);
  // A `Set` keeps the order of insertion, so the currencies stay in the order of the sorted
  // services.
  const currencies = [...new Set(matching.map(({ currency }) => currency))];

  // Stays empty if the search fits only other currencies: with USDT selected, "BTC" offers a BTC
  // chip but no network card.
  const networks = selected ? networksOf(selected.currency, offered, query) : [];

  function selectCurrency(currency: string): void {
    // Takes the first network that also matches the search. After searching "bsc", pressing USDT
    // selects USDT/BSC, although TRON ranks higher.
    const target = matching.find((service) => service.currency === currency);
    if (target) onSelect(target);
  }

  return (
    <View style={styles.selector}>
      <SearchBox
        text={search}
        onChange={setSearch}
        placeholder={searchPlaceholder}
        onFocus={onFieldFocus}
        autoCapitalize="characters"
      />
      <View style={styles.heading}>
        <SVText type="section">العملة</SVText>
        <SVText type="label" color="textMuted">
          {currencies.length}
        </SVText>
      </View>
      {currencies.length ? (
        <CurrencyChips
          currencies={currencies}
          selected={selected?.currency ?? ""}
          onSelect={selectCurrency}
          disabled={disabled}
        />
      ) : (
        <SVText color="textMuted">لا توجد عملة أو شبكة مطابقة للبحث.</SVText>
      )}
      {selected ? (
        <SVText type="section">الشبكة</SVText>
      ) : offered.length ? (
        <SVNotice tone="warning" text="العملة أو الشبكة المختارة لم تعد متاحة. اختر من القائمة." />
      ) : null}
      {selected && networks.length ? (
        <NetworkCards services={networks} selected={selected} onSelect={onSelect} disabled={disabled} />
      ) : null}
      {selected && query && networks.length === 0 ? (
        <SVText color="textMuted">لا توجد شبكة مطابقة لهذه العملة.</SVText>
      ) : null}
      {selected && !networks.some((service) => isSameService(service, selected)) ? (
        // The search may hide the selected network and show only another one.
        <SVText color="warning">{`المختار الآن: ${coinText(selected)}`}</SVText>
      ) : null}
    </View>
  );
}

/** If the search matches the currency itself, returns all its networks. */
function networksOf(currency: string, offered: readonly CryptoService[], query: string): CryptoService[] {
  // For USDT, "USD" matches the currency and keeps all its networks, "TR" keeps only TRON, and a
  // blank search keeps everything.
  return offered
    .filter((service) => service.currency === currency)
    .filter(({ network }) => currency.includes(query) || network.includes(query));
}

const styles = StyleSheet.create({
  selector: { gap: SV_SPACE[3] },
  heading: { ...row, justifyContent: "space-between" },
});
