/*
 * Shows a line's running packages as a scrolling row of cards with end date, renewal price and
 * button. Each price is quoted during rendering from the catalog package matched to the offer and
 * from the line's terms. An offer without a match keeps its card, with the price left empty, and a
 * press hands the whole offer to the parent.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import { row, SV_SPACE, SVButton, SVScrollRow, SVSurface, SVText } from "../../../ui";
import { quotePackageWalletAmount } from "../orders/packageDraft";
import type { ActiveOfferEntry } from "./activeOffers";
import { loanOf, type PackageLine } from "./openPackage";

interface ActiveOffersStripProps {
  offers: readonly ActiveOfferEntry[];
  line: PackageLine;
  /** The prices are still loading. */
  isLoading: boolean;
  /**
   * Can be called with an offer that has no listed package, so the receiver must handle that case.
   */
  onRenew: (offer: ActiveOfferEntry) => void;
}

/** The line's current packages, with buttons to renew them. */
export function ActiveOffersStrip({ offers, line, isLoading, onRenew }: ActiveOffersStripProps) {
  // Without offers the heading disappears too.
  if (!offers.length) return null;
  return (
    <View style={styles.strip}>
      <SVText type="section">الباقات النشطة</SVText>
      <SVScrollRow toPageEdges contentStyle={styles.row}>
        {offers.map((offer, index) => {
          // The line's loan goes into this quote, whereas PackageCard passes 0. With no price the
          // button is disabled only during loading; afterwards a press still reaches onRenew,
          // which can explain the problem. The index in the key keeps two offers of the same name
          // apart.
          const price = offer.listed && quotePackageWalletAmount(offer.listed.pkg, loanOf(line), line);
          return (
            <SVSurface key={`${index}:${offer.displayName}`} bordered style={styles.card}>
              <SVText numberOfLines={2} style={styles.name}>
                {offer.displayName}
              </SVText>
              {offer.endDate ? (
                <SVText type="label" color="textMuted">
                  {bidiLtr(offer.endDate)}
                </SVText>
              ) : null}
              <View style={styles.sale}>
                <SVText numberOfLines={1} adjustsFontSizeToFit style={styles.price}>
                  {price ? rialsText(price.walletAmount, 2) : ""}
                </SVText>
                <SVButton
                  title="تجديد"
                  label={`تجديد ${offer.displayName}`}
                  icon="sync-outline"
                  variant="secondary"
                  compact
                  disabled={isLoading && !price}
                  onPress={() => onRenew(offer)}
                />
              </View>
            </SVSurface>
          );
        })}
      </SVScrollRow>
    </View>
  );
}

/**
 * The name grows to fill the card's spare height, which keeps the price and button at the bottom.
 */
const styles = StyleSheet.create({
  strip: { gap: SV_SPACE[2] },
  row: { gap: SV_SPACE[2] },
  card: { width: 216, flexGrow: 1, gap: SV_SPACE[1], padding: SV_SPACE[3] },
  name: { flexGrow: 1, fontWeight: "800" },
  sale: { ...row, gap: SV_SPACE[2] },
  price: { flex: 1, fontWeight: "900" },
});
