import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SVIcon, SVText, themedStyles, type SVIconName } from "../../../../ui";

interface CardHeadProps {
  isDarkMode: boolean;
  icon: SVIconName;
  title: string;
  description?: string;
  /** Shown at the left end. */
  children?: ReactNode;
}

export function CardHead({ isDarkMode, icon, title, description, children }: CardHeadProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <View style={styles.head}>
      <View style={styles.icon}>
        <SVIcon name={icon} size={18} color={getSVTheme(isDarkMode).colors.primary} />
      </View>
      <View style={styles.texts}>
        <SVText isDarkMode={isDarkMode} role="heading" style={styles.title}>
          {title}
        </SVText>
        {description ? (
          <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
            {description}
          </SVText>
        ) : null}
      </View>
      {children}
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    head: { ...row, gap: space[3] },
    icon: {
      width: 36,
      height: 36,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1 },
    title: { fontWeight: "900" },
  }),
);
