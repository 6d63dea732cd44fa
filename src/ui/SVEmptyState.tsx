/*
 * Draws an icon in a box, a title and, if given, a description and actions, all centred in a
 * column. It keeps no state and doesn't know why there is nothing to list: the parent chooses the
 * words and passes the button, for example to try again.
 */
import type { ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { makeStyles, useSVTheme } from "./darkMode";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVText } from "./SVText";

export interface SVEmptyStateProps {
  icon: SVIconName;
  title: string;
  /**
   * If it is missing or empty, its element is left out too, as an empty one would still add a
   * `gap`.
   */
  description?: string;
  /** What the user can do now, usually one `SVButton`. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** Replaces a list that is empty or could not be loaded. */
export function SVEmptyState({ icon, title, description, children, style, testID }: SVEmptyStateProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  return (
    <View style={[styles.state, style]} testID={testID}>
      <View style={styles.iconBox}>
        <SVIcon name={icon} size={28} color={colors.primary} />
      </View>
      <SVText type="section" align="center">
        {title}
      </SVText>
      {description ? (
        <SVText color="textMuted" align="center">
          {description}
        </SVText>
      ) : null}
      {children ? <View style={styles.actions}>{children}</View> : null}
    </View>
  );
}

/**
 * The margins add to the `gap`: there is twice `space[2]` under the icon box and above the
 * actions, but only once between the title and the description, so these two read as a pair.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    state: { alignItems: "center", gap: space[2], paddingHorizontal: space[8], paddingVertical: space[10] },
    actions: { gap: space[2], marginTop: space[2] },
    iconBox: {
      width: 64,
      height: 64,
      alignItems: "center",
      justifyContent: "center",
      marginBottom: space[2],
      borderRadius: radius.xl,
      backgroundColor: colors.primarySoft,
    },
  }),
);
