import { useRef, type ReactNode } from "react";
import { FlatList, RefreshControl, StyleSheet, View } from "react-native";
import { dismissKeyboard } from "../../../platform/keyboard";
import { SV_SPACE, useFieldReveal, useSVTheme } from "../../../ui";

interface WorkspaceBodyProps {
  isRefreshing: boolean;
  onRefresh: () => void;
  /** Every text field gets this function as its `onFocus`. */
  children: (onFieldFocus: () => void) => ReactNode;
}

/**
 * Scrolls the workspace as one page. It is a `FlatList` without rows: the list of packages inside it only skips the
 * rows out of sight if its parent is a list, too.
 */
export function WorkspaceBody({ isRefreshing, onRefresh, children }: WorkspaceBodyProps) {
  const { colors } = useSVTheme();
  const frame = useRef<View>(null);
  const list = useRef<FlatList>(null);
  const scroller = useRef({
    scrollTo: ({ y, animated }: { y: number; animated: boolean }) =>
      list.current?.scrollToOffset({ offset: y, animated }),
  });
  const { spacer, reveal, onFieldFocus, onScroll } = useFieldReveal(frame, scroller);

  return (
    <View ref={frame} onLayout={reveal} style={styles.fill}>
      <FlatList
        ref={list}
        data={null}
        renderItem={null}
        ListHeaderComponent={
          <View style={styles.content}>
            {children(onFieldFocus)}
            <View style={{ height: spacer, pointerEvents: "none" }} />
          </View>
        }
        keyboardShouldPersistTaps="handled"
        nestedScrollEnabled
        onContentSizeChange={reveal}
        onScroll={(event) => onScroll(event.nativeEvent.contentOffset.y)}
        onScrollBeginDrag={dismissKeyboard}
        refreshControl={
          <RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} tintColor={colors.primary} />
        }
        scrollEventThrottle={16}
        showsVerticalScrollIndicator={false}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[6] },
});
