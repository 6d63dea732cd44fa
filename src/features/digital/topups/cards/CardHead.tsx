/*
 * Draws the head of a card: an icon in a tinted square, a title with an optional description, and
 * the caller's children at the end of the row.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVIcon, SVText, useSVTheme, type SVIconName } from "../../../../ui";

interface CardHeadProps {
  icon: SVIconName;
  title: string;
  description?: string;
  /** Shown at the left end. */
  children?: ReactNode;
}

/**
 * An empty description counts as none, so no blank line is left under the title.
 */
export function CardHead({ icon, title, description, children }: CardHeadProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  return (
    <View style={styles.head}>
      <View style={styles.icon}>
        <SVIcon name={icon} size={18} color={colors.primary} />
      </View>
      <View style={styles.texts}>
        <SVText role="heading" style={styles.title}>
          {title}
        </SVText>
        {description ? (
          <SVText type="label" color="textMuted">
            {description}
          </SVText>
        ) : null}
      </View>
      {children}
    </View>
  );
}

/**
 * The texts take all free width through flex: 1, which moves the children to the end and makes a
 * long title wrap.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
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
