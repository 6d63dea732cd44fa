import { Children, type ReactNode } from "react";
import { ScrollView, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

interface SVScrollRowProps {
  children: ReactNode;
  contentStyle?: StyleProp<ViewStyle>;
}

/**
 * A sideways list that begins at the right edge. Scrolling always starts at the left, so the whole row is
 * turned round and each child back again.
 */
export function SVScrollRow({ children, contentStyle }: SVScrollRowProps) {
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={[styles.row, styles.turned]}
      contentContainerStyle={contentStyle}
    >
      {Children.map(children, (child) => (
        <View style={styles.turned}>{child}</View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ row: { flexGrow: 0 }, turned: { transform: [{ scaleX: -1 }] } });
