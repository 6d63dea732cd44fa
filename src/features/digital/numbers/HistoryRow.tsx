import { StyleSheet, View } from "react-native";
import { firstText, text } from "../../../lib/text";
import { getSVTheme, row, SVIcon, SVPressable, SVText, themedStyles } from "../../../ui";
import { priceText } from "../price";
import { isDisplayable, statusMeta, toneColor, type VirtualNumberOrder } from "./order";

interface HistoryRowProps {
  isDarkMode: boolean;
  order: VirtualNumberOrder;
  divider: boolean;
  onPress: () => void;
}

/** A bought number. What is over has no more to show than stands here. */
export function HistoryRow({ isDarkMode, order, divider, onPress }: HistoryRowProps) {
  const styles = stylesOf(isDarkMode);
  const meta = statusMeta(order.status);
  const color = toneColor(meta, getSVTheme(isDarkMode).colors);
  return (
    <SVPressable
      disabled={!isDisplayable(order)}
      onPress={onPress}
      style={[styles.row, divider && styles.divider]}
    >
      <View style={[styles.tile, { backgroundColor: `${color}14` }]}>
        <SVIcon name={meta.icon} size={19} color={color} />
      </View>
      <View style={styles.texts}>
        <SVText isDarkMode={isDarkMode} numberOfLines={1} style={styles.strong}>
          {text(order.serviceTitle) || "رقم افتراضي"}
        </SVText>
        <SVText isDarkMode={isDarkMode} type="label" color="textMuted" numberOfLines={1}>
          {firstText(order.countryName, order.phoneNumber, meta.label)}
        </SVText>
      </View>
      <View>
        <SVText isDarkMode={isDarkMode} align="left" style={styles.strong}>
          {priceText(order.salePriceYER)}
        </SVText>
        <SVText isDarkMode={isDarkMode} type="label" align="left" style={{ color }}>
          {meta.label}
        </SVText>
      </View>
    </SVPressable>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    row: { ...row, gap: space[3], minHeight: 62, paddingHorizontal: space[3], paddingVertical: space[2] },
    divider: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.line },
    tile: {
      width: 38,
      height: 38,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
    },
    texts: { flex: 1, minWidth: 0 },
    strong: { fontWeight: "800" },
  }),
);
