import { Children, useRef, type ReactNode } from "react";
import { ScrollView, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { SV_SPACE } from "./theme";

interface SVScrollRowProps {
  children: ReactNode;
  /** Extends the row up to the screen's edges, over the page's padding. Cut-off items show that it scrolls. */
  toPageEdges?: boolean;
  /** Scrolls back to the beginning whenever the size of the content changes. */
  restarts?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
}

/**
 * A horizontal list that begins at the right edge. A `ScrollView` always begins at the left, so the whole row is rotated
 * by 180 degrees, and each child is rotated back. Mirroring isn't possible: two `scaleX: -1` around a text field that
 * has focus freeze the app on Android 13.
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
