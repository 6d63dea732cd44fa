import { useEffect, useState, type ReactNode } from "react";
import {
  AccessibilityInfo,
  Modal,
  StyleSheet,
  View,
  type DimensionValue,
  type StyleProp,
  type ViewStyle,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { raiseAlerts } from "../platform/alert";
import {
  dismissKeyboard,
  isKeyboardVisible,
  keyboardFrame,
  onKeyboardFrameChange,
  onKeyboardHide,
  onKeyboardShow,
  type KeyboardFrame,
} from "../platform/keyboard";
import { noteSheet } from "./attention";
import { InTheme, makeStyles } from "./darkMode";
import { useDrawnPress } from "./drawnPress";
import { isOutcomeNew, noteScreenChange, useJustShown, type MustHaveSeen } from "./justShown";
import { takePress } from "./secondPress";
import { noFocusRing, SHADOW } from "./theme";

export interface SVSafeModalProps {
  isDarkMode?: boolean;
  /** Its name for screen readers. */
  label: string;
  /** Only the caller shows and hides the modal. */
  visible: boolean;
  /** Called if the user presses the back button or taps beside the modal. */
  onRequestClose?: () => void;
  /** What disappears with the modal, such as an outcome. The user can't close it before having seen that. */
  mustHaveSeen?: MustHaveSeen;
  /** Called once the modal is visible. Only from then on can a field in it open the keyboard. */
  onShow?: () => void;
  children?: ReactNode;
  /** A sheet at the bottom, or else a card in the middle. */
  presentation?: "sheet" | "center" | "dialog";
  animationType?: "slide" | "fade";
  /** Moves out of the keyboard's way. */
  keyboardAware?: boolean;
  /** While the keyboard is open, asking to close only hides the keyboard. */
  keyboardDismissFirst?: boolean;
  dismissOnBackdrop?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
  overlayStyle?: StyleProp<ViewStyle>;
  /** Only for sheets. */
  maxHeight?: DimensionValue;
  testID?: string;
}

/** Content above the whole app, clear of the system's bars and the keyboard. */
export function SVSafeModal({
  isDarkMode,
  label,
  visible,
  onRequestClose,
  mustHaveSeen,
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
  useEffect(() => {
    if (!visible) return undefined;
    const noteClosed = noteSheet();
    return () => {
      noteClosed();
      noteScreenChange();
    };
  }, [visible]);
  const styles = useStyles(isDarkMode);
  const isSheet = presentation === "sheet";
  const [layerHeight, setLayerHeight] = useState(0);
  const keyboardTop = useKeyboardTop(visible && keyboardAware);
  const covered = Math.max(0, layerHeight - keyboardTop);
  const bottomRoom = Math.max(covered ? 0 : insets.bottom, 12);

  const isUnseen = useJustShown(visible && mustHaveSeen);
  const requestClose = () => {
    if (isUnseen || isOutcomeNew()) return;
    if (keyboardDismissFirst && isKeyboardVisible()) dismissKeyboard();
    else onRequestClose?.();
  };
  const { press: leave } = useDrawnPress(requestClose);
  return (
    <InTheme isDarkMode={isDarkMode}>
      <Modal
        transparent
        statusBarTranslucent
        navigationBarTranslucent
        visible={visible}
        animationType={animationType}
        onRequestClose={leave}
        onShow={() => {
          raiseAlerts();
          AccessibilityInfo.announceForAccessibility(label);
          onShow?.();
        }}
        aria-label={label}
      >
        <View
          onLayout={({ nativeEvent }) => setLayerHeight(nativeEvent.layout.height)}
          style={[
            styles.layer,
            isSheet ? styles.sheetLayer : styles.cardLayer,
            { paddingTop: Math.max(insets.top, 12), paddingBottom: covered },
            overlayStyle,
          ]}
          testID={testID}
        >
          <View
            aria-hidden
            onStartShouldSetResponder={() => true}
            onResponderRelease={(event) => {
              if (dismissOnBackdrop && takePress(event)) leave(event);
            }}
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
        </View>
      </Modal>
    </InTheme>
  );
}

/**
 * The keyboard's upper edge on the screen, or `Infinity` if there is no keyboard. React Native's `KeyboardAvoidingView`
 * can't be used: on Android it leaves room for the system's bars after the keyboard has closed, so that every sheet
 * would float above the bottom.
 */
function useKeyboardTop(isNeeded: boolean): number {
  const [top, setTop] = useState(Infinity);
  useEffect(() => {
    if (!isNeeded) return;
    const follow = (frame: KeyboardFrame | null) => setTop(frame?.screenY ?? Infinity);
    follow(keyboardFrame());
    const subscriptions = [
      onKeyboardShow(follow),
      onKeyboardFrameChange(follow),
      onKeyboardHide(() => follow(null)),
    ];
    return () => subscriptions.forEach((unsubscribe) => unsubscribe());
  }, [isNeeded]);
  return isNeeded ? top : Infinity;
}

const useStyles = makeStyles(({ colors, elevation, radius, space }) =>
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
