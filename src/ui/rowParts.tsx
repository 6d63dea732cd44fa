/*
 * Shared pieces for the rows of a list: `RowHead` draws the content at a row's beginning, and
 * `useRowFrame` gives the styles of the view around it. Both use one style sheet per theme.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, useSVTheme } from "./darkMode";
import { row } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVText } from "./SVText";

interface RowHeadProps {
  title: string;
  subtitle?: string;
  icon?: SVIconName;
  iconColor?: string;
  /** The maximum for the title and for the subtitle; unlimited if absent. */
  numberOfLines?: number;
}

/** The icon, title and subtitle at the beginning of a row. */
export function RowHead({ title, subtitle, icon, iconColor, numberOfLines }: RowHeadProps) {
  // Takes no `isDarkMode`, so it follows the surrounding theme. A row with that property must also
  // pass it on around its content, for example with `InTheme`.
  const styles = useStyles();
  const { colors } = useSVTheme();
  // A fragment, so that the box and the texts become direct children of the caller's row, which
  // places them from the right and gives the texts the remaining width.
  return (
    <>
      {icon ? (
        <View style={styles.iconBox}>
          <SVIcon name={icon} size={19} color={iconColor ?? colors.primary} />
        </View>
      ) : null}
      <View style={styles.texts}>
        <SVText numberOfLines={numberOfLines} style={styles.title}>
          {title}
        </SVText>
        {subtitle ? (
          <SVText type="meta" color="textMuted" numberOfLines={numberOfLines}>
            {subtitle}
          </SVText>
        ) : null}
      </View>
    </>
  );
}

/**
 * Without `divider` the list contains `false`, which React Native skips.
 */
export function useRowFrame(divider: boolean, isDarkMode?: boolean) {
  const styles = useStyles(isDarkMode);
  return [styles.row, divider && styles.divider];
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    row: { ...row, gap: space[3], minHeight: 62, paddingHorizontal: space[4], paddingVertical: space[2] },
    divider: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.line },
    iconBox: {
      width: 38,
      height: 38,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1 },
    title: { fontWeight: "800" },
  }),
);
