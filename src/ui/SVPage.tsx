/*
 * Fills the screen with the theme's canvas colour, sets up the status bar and keeps the content
 * clear of the system's bars. The outer view carries the colour and the inner one the insets, so
 * the canvas also lies behind the transparent status bar.
 */
import type { ReactNode } from "react";
import { StatusBar, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { InTheme, useSVTheme } from "./darkMode";

export interface SVPageProps {
  isDarkMode?: boolean;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  safeTop?: boolean;
  /**
   * Off by default, so the content reaches the bottom edge.
   */
  safeBottom?: boolean;
}

/** The container of every screen that a signed-in agent opens. */
export function SVPage({
  isDarkMode,
  children,
  style,
  contentStyle,
  safeTop = true,
  safeBottom = false,
}: SVPageProps) {
  const { colors, statusBarStyle } = useSVTheme(isDarkMode);
  const insets = useSafeAreaInsets();
  // `contentStyle` comes after the insets, so a `paddingTop` in it replaces the inset: with an
  // inset of 24, a `paddingTop` of 16 leaves 16, not 40.
  return (
    <InTheme isDarkMode={isDarkMode}>
      <View style={[styles.fill, { backgroundColor: colors.canvas }, style]}>
        <StatusBar translucent backgroundColor="transparent" barStyle={statusBarStyle} />
        <View
          style={[
            styles.fill,
            safeTop && { paddingTop: insets.top },
            safeBottom && { paddingBottom: insets.bottom },
            contentStyle,
          ]}
        >
          {children}
        </View>
      </View>
    </InTheme>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
