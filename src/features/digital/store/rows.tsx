/*
 * Draws the list rows of the store, one kind for categories and one for products. Both choose only
 * texts, a picture and what a press hands back, and leave the layout to a shared Row. They are
 * memoized and pass their own id or item to onOpen, so a parent can give one function to all rows.
 */
import { memo, useState, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVIcon, SVPressable, SVStoredImage, SVText, useSVTheme } from "../../../ui";
import { useCatalogArtwork } from "../artwork/useCatalogArtwork";
import type { OzmoStoreCategory, OzmoStoreItem } from "./catalog/catalog";

interface CategoryProps {
  category: OzmoStoreCategory;
  /** The number of its products. */
  count: number;
  /**
   * Should stay the same function between renders; a new one each time makes memo draw every row
   * again.
   */
  onOpen: (categoryId: string) => void;
}

export const Category = memo(function Category({ category, count, onOpen }: CategoryProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const picture = useCatalogArtwork(category);
  // Keeps the address that failed instead of a flag. If a.png fails, the icon is shown; once the
  // picture changes to b.png, the two differ and the new one gets its try.
  const [brokenUri, setBrokenUri] = useState("");
  return (
    <Row
      label={`عرض قسم ${category.name}`}
      title={category.name}
      subtitle={`${count} خدمة`}
      onPress={() => onOpen(category.id)}
    >
      {picture && picture.uri !== brokenUri ? (
        <SVStoredImage uri={picture.uri} style={styles.picture} onError={() => setBrokenUri(picture.uri)} />
      ) : (
        <SVIcon name="grid-outline" size={22} color={colors.primary} />
      )}
    </Row>
  );
});

interface ProductProps {
  item: OzmoStoreItem;
  onOpen: (item: OzmoStoreItem) => void;
}

export const Product = memo(function Product({ item, onOpen }: ProductProps) {
  const { colors } = useSVTheme();
  return (
    <Row title={item.name} subtitle={item.category.name} onPress={() => onOpen(item)}>
      <SVIcon name="cube-outline" size={22} color={colors.primary} />
    </Row>
  );
});

interface RowProps {
  /** For screen readers, instead of the texts. */
  label?: string;
  title: string;
  subtitle: string;
  onPress: () => void;
  /** The picture or icon. */
  children: ReactNode;
}

/**
 * Without a label, as for products, screen readers are left with the texts of the row.
 */
function Row({ label, title, subtitle, onPress, children }: RowProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  return (
    <SVPressable aria-label={label} onPress={onPress} style={styles.row}>
      <View style={styles.tile}>{children}</View>
      <View style={styles.texts}>
        <SVText numberOfLines={2} style={styles.title}>
          {title}
        </SVText>
        <SVText type="label" color="textMuted" numberOfLines={1}>
          {subtitle}
        </SVText>
      </View>
      <SVIcon name="chevron-back" size={17} color={colors.textMuted} />
    </SVPressable>
  );
}

/**
 * The zero minWidth lets the text column shrink, so a long title is cut after two lines and
 * doesn't push the arrow out. The hidden overflow clips a picture to the tile's round corners.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    picture: { width: "100%", height: "100%" },
    texts: { flex: 1, minWidth: 0 },
    title: { fontWeight: "800" },
    row: {
      ...row,
      gap: space[3],
      minHeight: 68,
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    tile: {
      width: 44,
      height: 44,
      alignItems: "center",
      justifyContent: "center",
      overflow: "hidden",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
  }),
);
