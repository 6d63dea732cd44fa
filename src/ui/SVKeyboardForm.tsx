import { useEffect, useRef, type ReactElement, type ReactNode, type RefObject } from "react";
import {
  ScrollView,
  StyleSheet,
  View,
  type RefreshControlProps,
  type StyleProp,
  type ViewStyle,
} from "react-native";
import { dismissKeyboard } from "../platform/keyboard";
import { useFieldReveal } from "./useFieldReveal";

export interface SVKeyboardFormProps {
  /** Every text field of the form takes the given function as its `onFocus`. */
  children: (onFieldFocus: () => void) => ReactNode;
  contentContainerStyle?: StyleProp<ViewStyle>;
  refreshControl?: ReactElement<RefreshControlProps>;
  /** Receives the form's scroll view. */
  scrollRef?: RefObject<ScrollView | null>;
}

/** The scrolling container of forms: the field being typed in stays above the keyboard. */
export function SVKeyboardForm({
  children,
  contentContainerStyle,
  refreshControl,
  scrollRef,
}: SVKeyboardFormProps) {
  const frame = useRef<View>(null);
  const scrollView = useRef<ScrollView>(null);
  const { spacer, reveal, onFieldFocus, onScroll } = useFieldReveal(frame, scrollView);

  useEffect(() => {
    const own = scrollView.current;
    if (!scrollRef) return;
    scrollRef.current = own;
    return () => {
      // Another form may use the same ref by now.
      if (scrollRef.current === own) scrollRef.current = null;
    };
  }, [scrollRef]);

  return (
    <View ref={frame} onLayout={reveal} style={styles.fill}>
      <ScrollView
        ref={scrollView}
        contentContainerStyle={contentContainerStyle}
        keyboardShouldPersistTaps="handled"
        nestedScrollEnabled
        onContentSizeChange={reveal}
        onScroll={(event) => onScroll(event.nativeEvent.contentOffset.y)}
        // `keyboardDismissMode` would take the focus away on every scroll in the browser, not just on a drag.
        onScrollBeginDrag={dismissKeyboard}
        refreshControl={refreshControl}
        scrollEventThrottle={16}
        showsVerticalScrollIndicator={false}
      >
        {children(onFieldFocus)}
        <View style={{ height: spacer, pointerEvents: "none" }} />
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
