/*
 * Draws the row of shortcuts on the wallet's home, one button of equal width for each entry of
 * ACTIONS, and reports the route of the pressed one through onOpen.
 */
import { StyleSheet, View } from "react-native";
import {
  makeStyles,
  row,
  SVIcon,
  type SVIconName,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import type { CryptoRouteName } from "../flow/cryptoFlow";

/**
 * The order here is the order of the buttons, and route doubles as the React key, so two entries
 * must not share one.
 */
const ACTIONS: readonly { route: CryptoRouteName; label: string; icon: SVIconName }[] = [
  { route: "deposit", label: "إيداع", icon: "arrow-down-outline" },
  { route: "send", label: "إرسال", icon: "arrow-up-outline" },
  { route: "fx", label: "مصارفة", icon: "swap-horizontal-outline" },
];

/**
 * onOpen gets the route alone, without the press event: the home screen passes flow.push, which
 * would take a second argument as the params of the new screen.
 */
export function ActionRail({ onOpen }: { onOpen: (route: CryptoRouteName) => void }) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  return (
    <SVSurface bordered style={styles.rail}>
      {ACTIONS.map(({ route, label, icon }, index) => (
        <SVPressable
          key={route}
          onPress={() => onOpen(route)}
          style={[styles.action, index > 0 && styles.divided]}
        >
          <View style={styles.icon}>
            <SVIcon name={icon} size={21} color={colors.primary} />
          </View>
          <SVText align="center" style={styles.label}>
            {label}
          </SVText>
        </SVPressable>
      ))}
    </SVSurface>
  );
}

/**
 * The divider is the right border of every action but the first, so three actions show two lines.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    rail: { ...row, paddingVertical: space[3] },
    action: { flex: 1, alignItems: "center", gap: space[2], paddingVertical: space[1] },
    divided: { borderRightWidth: 1, borderRightColor: colors.line },
    icon: {
      width: 44,
      height: 44,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    label: { fontWeight: "800" },
  }),
);
