import { useEffect, useEffectEvent, useRef, type ReactNode } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { dismissKeyboard } from "../../../platform/keyboard";
import { subscribeOperationsMutations } from "../../../services/operations/mutations";
import { SV_SPACE, SVRefreshControl, useFieldReveal } from "../../../ui";

interface WorkspaceBodyProps {
  isRefreshing: boolean;
  onRefresh: () => void;
  /** Every text field gets `onFieldFocus` as its `onFocus`. */
  children: (form: Pick<ReturnType<typeof useFieldReveal>, "onFieldFocus" | "keepVisible">) => ReactNode;
}

/**
 * Scrolls the workspace as one page. It is a `FlatList` without rows: the list of packages inside it only skips the
 * rows out of sight if its parent is a list, too.
 */
export function WorkspaceBody({ isRefreshing, onRefresh, children }: WorkspaceBodyProps) {
  const frame = useRef<View>(null);
  const list = useRef<FlatList>(null);
  const scroller = useRef({
    scrollTo: ({ y, animated }: { y: number; animated: boolean }) =>
      list.current?.scrollToOffset({ offset: y, animated }),
  });
  const { spacer, reveal, onFieldFocus, keepVisible, onScroll } = useFieldReveal(frame, scroller);

  const showNumberField = useEffectEvent(() => {
    keepVisible(null);
    list.current?.scrollToOffset({ offset: 0, animated: false });
  });
  // After a sale, the next customer's number comes first. The outcome of another order, such as a picture, may arrive
  // while the agent looks for a package.
  useEffect(
    () =>
      subscribeOperationsMutations(({ category }) => {
        if (category === "telecom") showNumberField();
      }),
    [],
  );

  return (
    <View ref={frame} onLayout={reveal} style={styles.fill}>
      <FlatList
        ref={list}
        data={null}
        renderItem={null}
        ListHeaderComponent={
          <View style={styles.content}>
            {children({ onFieldFocus, keepVisible })}
            <View style={{ height: spacer, pointerEvents: "none" }} />
          </View>
        }
        keyboardShouldPersistTaps="handled"
        nestedScrollEnabled
        onContentSizeChange={reveal}
        onScroll={(event) => onScroll(event.nativeEvent.contentOffset.y)}
        onScrollBeginDrag={dismissKeyboard}
        refreshControl={<SVRefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}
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
