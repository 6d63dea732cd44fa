/*
 * Draws one catalog package with its texts and tags beside its price and button. The price depends
 * on the terms passed in, with the catalog price as fallback. The button's wording and colours
 * come from the shared action state, and a press returns the package with its category to the
 * parent.
 */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { makeStyles, row, SVBadge, SVPressable, SVText } from "../../../ui";
import { quotePackageWalletAmount, type PackageTerms } from "../orders/packageDraft";
import type { PackageActionState } from "./packageAction";
import type { PackageCategory, TelecomPackage } from "./packageCatalog";

interface PackageCardProps {
  pkg: TelecomPackage;
  category: PackageCategory;
  /**
   * The pending flag changes only the colours; the button can still be pressed.
   */
  action: PackageActionState;
  terms: PackageTerms;
  /**
   * The category goes back too, because an order is built from the pair.
   */
  onOpen: (pkg: TelecomPackage, category: PackageCategory) => void;
}

/**
 * The empty text for "all" means no badge, since such a package isn't tied to one kind of account.
 */
const ACCOUNT_TAGS = { prepaid: "مسبق", postpaid: "فوترة", all: "" };

/**
 * Skips the redraw while all properties keep their references, so a new terms or action object
 * redraws the card.
 */
export const PackageCard = memo(function PackageCard(props: PackageCardProps) {
  const { pkg, category, action, terms, onOpen } = props;
  const styles = useStyles();
  // The 0 is the loan, which isn't counted into a catalog price. The package's own price appears
  // only when there is no quote; a quoted amount of 0 would be kept.
  const price = quotePackageWalletAmount(pkg, 0, terms)?.walletAmount ?? pkg.price;
  // Empty entries are filtered out before drawing: a package with "none" and "all" has no badges.
  const tags = [
    pkg.target_tech === "none" ? "" : pkg.target_tech.toUpperCase(),
    ACCOUNT_TAGS[pkg.target_account],
  ];
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <SVText numberOfLines={1} style={styles.name}>
          {pkg.name}
        </SVText>
        {pkg.details ? (
          <SVText type="label" color="textMuted" numberOfLines={2}>
            {pkg.details}
          </SVText>
        ) : null}
        <View style={styles.tags}>
          {tags.filter(Boolean).map((tag) => (
            <SVBadge key={tag} label={tag} />
          ))}
        </View>
      </View>
      <View style={styles.offer}>
        <SVText type="section" align="center" numberOfLines={1} adjustsFontSizeToFit>
          {rialsText(price, 2)}
        </SVText>
        <SVPressable
          aria-label={`${action.label} ${pkg.name}`}
          onPress={() => onOpen(pkg, category)}
          style={[styles.action, action.pending && styles.waiting]}
        >
          <SVText align="center" color={action.pending ? "warning" : "primary"} style={styles.label}>
            {action.label}
          </SVText>
        </SVPressable>
      </View>
    </View>
  );
});

/**
 * The price column has a fixed width, so buttons line up from card to card. A long price shrinks
 * to fit, and the texts take the remaining width.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    card: {
      ...row,
      gap: space[3],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    texts: { flex: 1, gap: space[1] },
    name: { fontWeight: "900" },
    tags: { ...row, flexWrap: "wrap", gap: space[1] },
    offer: { width: 104, gap: space[1] },
    action: {
      minHeight: size.touch,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    label: { fontWeight: "800" },
    waiting: { backgroundColor: colors.surfaceInteractive },
  }),
);
