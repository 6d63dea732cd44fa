import { useEffect, useRef, type ReactNode } from "react";
import {
  KeyboardAvoidingView,
  Modal,
  StyleSheet,
  View,
  type DimensionValue,
  type StyleProp,
  type ViewStyle,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { dismissKeyboard, isKeyboardVisible, onKeyboardHide, onKeyboardShow } from "../platform/keyboard";
import { turnAttention } from "./attention";
import { noFocusRing, SHADOW, themedStyles } from "./theme";

export interface SVSafeModalProps {
  isDarkMode: boolean;
  /** Only the caller shows and hides the modal. */
  visible: boolean;
  /** The person asks to close it, by the back button or a tap beside it. */
  onRequestClose?: () => void;
  /** It stands: only from now on can a field in it take the keyboard. */
  onShow?: () => void;
  children?: ReactNode;
  /** A sheet at the bottom, or else a card in the middle. */
  presentation?: "sheet" | "center" | "dialog";
  animationType?: "slide" | "fade";
  /** Gives way to the keyboard. */
  keyboardAware?: boolean;
  /** While the keyboard is open, asking to close only hides the keyboard. */
  keyboardDismissFirst?: boolean;
  dismissOnBackdrop?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
  overlayStyle?: StyleProp<ViewStyle>;
  /** Of the sheet only. */
  maxHeight?: DimensionValue;
  testID?: string;
}

/** Content above the whole app, clear of the system's bars and the keyboard. */
export function SVSafeModal({
  isDarkMode,
  visible,
  onRequestClose,
  onShow,
  children,
  presentation = "sheet",
  animationType = "slide",
  keyboardAware = true,
  keyboardDismissFirst = false,
  dismissOnBackdrop = true,
  contentStyle,
  overlayStyle,
  maxHeight = "92%",
  testID,
}: SVSafeModalProps) {
  const insets = useSafeAreaInsets();
  const isKeyboardOpen = useKeyboardOpen(visible && keyboardDismissFirst);
  useEffect(() => {
    if (visible) turnAttention();
  }, [visible]);
  const styles = stylesOf(isDarkMode);
  const isSheet = presentation === "sheet";
  const bottomRoom = Math.max(insets.bottom, 12);

  const requestClose = () => {
    if (keyboardDismissFirst && isKeyboardOpen()) dismissKeyboard();
    else onRequestClose?.();
  };
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={visible}
      animationType={animationType}
      onRequestClose={requestClose}
      onShow={onShow}
    >
      <KeyboardAvoidingView
        behavior="height"
        enabled={keyboardAware}
        style={[
          styles.layer,
          isSheet ? styles.sheetLayer : styles.cardLayer,
          { paddingTop: Math.max(insets.top, 12) },
          overlayStyle,
        ]}
        testID={testID}
      >
        <View
          aria-hidden
          onStartShouldSetResponder={() => true}
          onResponderRelease={dismissOnBackdrop ? requestClose : undefined}
          style={[StyleSheet.absoluteFill, styles.backdrop]}
        />
        <View
          // The browser puts the focus here and not on the first button, which may be one that pays.
          tabIndex={-1}
          style={[
            styles.content,
            isSheet
              ? [styles.sheet, { maxHeight, paddingBottom: bottomRoom }]
              : [styles.card, { marginBottom: bottomRoom }],
            contentStyle,
          ]}
        >
          {children}
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

/** Tells at the moment of asking whether the keyboard is open; it listens only while `isNeeded`. */
function useKeyboardOpen(isNeeded: boolean): () => boolean {
  const isOpen = useRef(false);
  useEffect(() => {
    if (!isNeeded) return;
    isOpen.current = isKeyboardVisible();
    const subscriptions = [
      onKeyboardShow(() => {
        isOpen.current = true;
      }),
      onKeyboardHide(() => {
        isOpen.current = false;
      }),
    ];
    return () => {
      isOpen.current = false;
      subscriptions.forEach((unsubscribe) => unsubscribe());
    };
  }, [isNeeded]);
  return () => isOpen.current || isKeyboardVisible();
}

const stylesOf = themedStyles(({ colors, elevation, radius, space }) =>
  StyleSheet.create({
    layer: { flex: 1 },
    sheetLayer: { justifyContent: "flex-end" },
    cardLayer: { alignItems: "center", justifyContent: "center", paddingHorizontal: space.page },
    backdrop: { backgroundColor: colors.overlay },
    content: {
      overflow: "hidden",
      ...noFocusRing,
      borderWidth: 1,
      borderColor: colors.line,
      backgroundColor: colors.surface,
      shadowColor: SHADOW,
      ...elevation.medium,
    },
    sheet: {
      width: "100%",
      minHeight: 120,
      borderBottomWidth: 0,
      borderTopLeftRadius: radius.xxl,
      borderTopRightRadius: radius.xxl,
    },
    card: { width: "100%", maxWidth: 560, maxHeight: "92%", borderRadius: radius.xl },
  }),
);
