import { Children, useRef, type ReactNode } from "react";
import { ScrollView, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { SV_SPACE } from "./theme";

interface SVScrollRowProps {
  children: ReactNode;
  /** Runs on over the page's side padding: what is cut by the screen's edge can be scrolled to. */
  toPageEdges?: boolean;
  /** Shows its beginning again whenever there is more or less in it. */
  restarts?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
}

/**
 * A sideways list that begins at the right edge. Scrolling always starts at the left, so the whole row is
 * turned round and each child back again. Turned, not mirrored: two `scaleX: -1` around a text field that has focus
 * freeze the app on Android 13.
 */
export function SVScrollRow({
  children,
  toPageEdges = false,
  restarts = false,
  contentStyle,
}: SVScrollRowProps) {
  const list = useRef<ScrollView>(null);
  return (
    <ScrollView
      ref={list}
      horizontal
      onContentSizeChange={() => {
        if (restarts) list.current?.scrollTo({ x: 0, animated: false });
      }}
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={[styles.row, styles.turned, toPageEdges && styles.wide]}
      contentContainerStyle={[toPageEdges && styles.padded, contentStyle]}
    >
      {Children.map(children, (child) => (
        <View style={styles.turned}>{child}</View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  turned: { transform: [{ scale: -1 }] },
  wide: { marginHorizontal: -SV_SPACE.page },
  padded: { paddingHorizontal: SV_SPACE.page },
});
