import { memo, useState, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SVIcon, SVPressable, SVStoredImage, SVText, themedStyles } from "../../../ui";
import { useCatalogArtwork } from "../artwork/useCatalogArtwork";
import type { OzmoStoreCategory, OzmoStoreItem } from "./catalog/catalog";

interface CategoryProps {
  isDarkMode: boolean;
  category: OzmoStoreCategory;
  /** The number of its products. */
  count: number;
  onOpen: (categoryId: string) => void;
}

export const Category = memo(function Category({ isDarkMode, category, count, onOpen }: CategoryProps) {
  const picture = useCatalogArtwork(category);
  const [brokenUri, setBrokenUri] = useState("");
  return (
    <Row
      isDarkMode={isDarkMode}
      label={`عرض قسم ${category.name}`}
      title={category.name}
      subtitle={`${count} خدمة`}
      onPress={() => onOpen(category.id)}
    >
      {picture && picture.uri !== brokenUri ? (
        <SVStoredImage uri={picture.uri} style={styles.picture} onError={() => setBrokenUri(picture.uri)} />
      ) : (
        <SVIcon name="grid-outline" size={22} color={getSVTheme(isDarkMode).colors.primary} />
      )}
    </Row>
  );
});

interface ProductProps {
  isDarkMode: boolean;
  item: OzmoStoreItem;
  onOpen: (item: OzmoStoreItem) => void;
}

export const Product = memo(function Product({ isDarkMode, item, onOpen }: ProductProps) {
  return (
    <Row isDarkMode={isDarkMode} title={item.name} subtitle={item.category.name} onPress={() => onOpen(item)}>
      <SVIcon name="cube-outline" size={22} color={getSVTheme(isDarkMode).colors.primary} />
    </Row>
  );
});

interface RowProps {
  isDarkMode: boolean;
  /** For screen readers, instead of the texts. */
  label?: string;
  title: string;
  subtitle: string;
  onPress: () => void;
  /** The picture or icon. */
  children: ReactNode;
}

function Row({ isDarkMode, label, title, subtitle, onPress, children }: RowProps) {
  const themed = stylesOf(isDarkMode);
  return (
    <SVPressable aria-label={label} onPress={onPress} style={themed.row}>
      <View style={themed.tile}>{children}</View>
      <View style={styles.texts}>
        <SVText isDarkMode={isDarkMode} numberOfLines={2} style={styles.title}>
          {title}
        </SVText>
        <SVText isDarkMode={isDarkMode} type="label" color="textMuted" numberOfLines={1}>
          {subtitle}
        </SVText>
      </View>
      <SVIcon name="chevron-back" size={17} color={getSVTheme(isDarkMode).colors.textMuted} />
    </SVPressable>
  );
}

const styles = StyleSheet.create({
  picture: { width: "100%", height: "100%" },
  texts: { flex: 1, minWidth: 0 },
  title: { fontWeight: "800" },
});

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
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
