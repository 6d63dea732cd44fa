/*
 * Offers the products as a radio group of tiles that wrap into two columns. The picker keeps no
 * selection of its own: it compares the id of each product with the selected one it is given and
 * reports a press through onSelect. The mark therefore moves only when the caller passes the new
 * selection back.
 */
import { StyleSheet, View } from "react-native";
import {
  makeStyles,
  ON_FILL,
  row,
  SHADOW,
  SVIcon,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../../ui";
import { StatusPill } from "../../StatusPill";
import type { DigitalProduct } from "../service";
import { CardHead } from "./CardHead";

interface DigitalProductPickerProps {
  title: string;
  products: readonly DigitalProduct[];
  /**
   * Null until something is chosen; no tile is marked then.
   */
  selectedProduct: DigitalProduct | null;
  onSelect: (product: DigitalProduct) => void;
}

/** The denominations, two per row. Their prices are only known from a quote. */
export function DigitalProductPicker({
  title,
  products,
  selectedProduct,
  onSelect,
}: DigitalProductPickerProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  // The test for a non-empty id keeps products without one from being marked together, since their
  // empty ids would all be equal. The index in the React key serves a similar end: two products
  // with the id "60" get the keys "60 0" and "60 1" and stay distinct.
  return (
    <SVSurface bordered style={styles.card}>
      <CardHead icon="pricetags-outline" title={title}>
        <StatusPill icon="layers-outline" label={`${products.length} فئة`} color={colors.primary} />
      </CardHead>
      <View role="radiogroup" aria-label={title} style={styles.grid}>
        {products.map((product, index) => (
          <ProductTile
            key={`${product.id} ${index}`}
            product={product}
            isSelected={Boolean(product.id) && product.id === selectedProduct?.id}
            onPress={() => onSelect(product)}
          />
        ))}
      </View>
    </SVSurface>
  );
}

interface ProductTileProps {
  product: DigitalProduct;
  isSelected: boolean;
  onPress: () => void;
}

/**
 * Pressing the selected tile reports it once more; nothing here clears a selection.
 */
function ProductTile({ product, isSelected, onPress }: ProductTileProps) {
  const styles = useStyles();
  return (
    <SVPressable
      role="radio"
      aria-checked={isSelected}
      onPress={onPress}
      style={[styles.tile, isSelected && styles.selectedTile]}
    >
      <View style={[styles.mark, isSelected && styles.selectedMark]}>
        {isSelected ? <SVIcon name="checkmark" size={13} color={ON_FILL} /> : null}
      </View>
      <View style={styles.texts}>
        <SVText color={isSelected ? "primary" : "text"} numberOfLines={2} style={styles.name}>
          {product.title}
        </SVText>
        {product.subtitle ? (
          <SVText type="meta" color="textMuted" numberOfLines={1}>
            {product.subtitle}
          </SVText>
        ) : null}
      </View>
    </SVPressable>
  );
}

/**
 * Two tiles of 48.6% leave 2.8% of the width, which space-between turns into the gutter. Only
 * rowGap is set for the grid, because a wide column gap would no longer fit and would push the
 * second tile onto the next line. The selected styles change colors but not the border width, so a
 * tile does not shift when it is chosen. The explicit elevation has to stay after the spread of
 * elevation.low in order to override it.
 */
const useStyles = makeStyles(({ colors, elevation, radius, space }) =>
  StyleSheet.create({
    card: { gap: space[3], padding: space[3] },
    grid: {
      ...row,
      alignItems: "stretch",
      justifyContent: "space-between",
      flexWrap: "wrap",
      rowGap: space[2],
    },
    tile: {
      ...row,
      width: "48.6%",
      minHeight: 78,
      gap: space[2],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    selectedTile: {
      borderColor: colors.primary,
      backgroundColor: colors.primarySoft,
      shadowColor: SHADOW,
      ...elevation.low,
      // On Android, the shadow of an elevated view shows through its transparent background.
      elevation: 0,
    },
    mark: {
      width: 20,
      height: 20,
      alignItems: "center",
      justifyContent: "center",
      borderWidth: 1.5,
      borderColor: colors.lineStrong,
      borderRadius: 10,
    },
    selectedMark: { borderColor: colors.primary, backgroundColor: colors.primary },
    texts: { flex: 1 },
    name: { fontWeight: "800" },
  }),
);
