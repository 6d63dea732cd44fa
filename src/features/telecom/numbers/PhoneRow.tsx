/*
 * Draws the number field between its buttons and reports presses to the parent, which does the
 * scanning, querying and contact picking. Only clearing is handled here, because it needs the
 * input's ref to move the focus. The buttons follow the state: the camera gives way to a spinner
 * during a scan, the clear button needs some text, and the last place holds either the query or
 * the contacts button.
 */
import { useRef } from "react";
import { StyleSheet, useWindowDimensions, View, type TextInput } from "react-native";
import { isKeyboardVisible } from "../../../platform/keyboard";
import { isTelecomQueryAllowed, LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";
import {
  noFocusRing,
  ON_FILL,
  row,
  SVIcon,
  SVIconButton,
  SVPressable,
  SVSpinner,
  SVText,
  SVTextInput,
  themedStyles,
  useDarkMode,
  useSVTheme,
} from "../../../ui";
import { networkColor } from "./networkColor";
import { TelecomQueryButtonPulse } from "./TelecomQueryButtonPulse";
import type { PhoneInputState } from "./usePhoneInput";

interface PhoneRowProps {
  phoneInput: PhoneInputState;
  contactName: string;
  isScanning: boolean;
  /**
   * True only for a query that the agent asked for. It disables the button and shows the pulse, so
   * a second press can't start the same query again.
   */
  isQuerying: boolean;
  onFocus: () => void;
  onScan: () => void;
  onQuery: () => void;
  onOpenContacts: () => void;
}

/** The field with its buttons. The colour of its border shows the operator. */
export function PhoneRow({ phoneInput, contactName, isScanning, isQuerying, ...on }: PhoneRowProps) {
  const { phone, network } = phoneInput.phoneData;
  const styles = getPhoneInputSvStyles(useDarkMode());
  const { colors } = useSVTheme();
  // Below 360 the digits of size 21 may grow only to about 22 (21 × 1.05); on wider screens they
  // may reach about 27 (21 × 1.3).
  const isNarrow = useWindowDimensions().width < 360;
  const input = useRef<TextInput>(null);

  /** Empties the field and opens the keyboard, so that the agent can type the next customer's number. */
  function clear(): void {
    // If the field already has the focus, Android doesn't open the keyboard again.
    if (!isKeyboardVisible()) input.current?.blur();
    // Focus follows the blur above, so a field that kept the focus after its keyboard was hidden
    // receives it anew.
    input.current?.focus();
    phoneInput.clearPhone();
  }

  // The field's key is fieldId, so a new id makes React mount a fresh input and drop the old one
  // with its native state. The contact name waits for the full local length, since a partial
  // number doesn't identify a customer. The clear button reports onPressIn before onPress, which
  // lets phoneInput know of the touch before the field is emptied. The query button takes the
  // place of the contacts button as soon as the number may be queried.
  return (
    <View style={[styles.row, { borderColor: networkColor(network, colors) }]}>
      {isScanning ? (
        <View style={styles.slot} role="progressbar" aria-label="جاري قراءة الرقم">
          <SVSpinner color={colors.primary} />
        </View>
      ) : (
        <SVIconButton icon="camera-outline" label="قراءة الرقم بالكاميرا" onPress={on.onScan} />
      )}
      <View style={styles.number}>
        <SVTextInput
          key={phoneInput.fieldId}
          ref={input}
          {...phoneInput.field}
          selectionColor={colors.primary}
          keyboardType="phone-pad"
          // Larger digits wouldn't fit beside the buttons, and a cut number looks like another one.
          maxFontSizeMultiplier={isNarrow ? 1.05 : 1.3}
          onFocus={on.onFocus}
          style={styles.input}
        />
        {phone.length === LOCAL_PHONE_LENGTH && contactName ? (
          <SVText type="label" color="textSecondary" align="center" numberOfLines={1}>
            {contactName}
          </SVText>
        ) : null}
      </View>
      {phone ? (
        <SVIconButton
          icon="close-circle"
          label="حذف الرقم"
          color={colors.textMuted}
          onPressIn={phoneInput.touchClearButton}
          onPress={clear}
          style={styles.clear}
        />
      ) : null}
      {isTelecomQueryAllowed(phone, network) ? (
        <SVPressable
          aria-label="استعلام عن الخط"
          aria-busy={isQuerying}
          disabled={isQuerying}
          hitSlop={4}
          onPress={on.onQuery}
          style={[styles.slot, styles.query]}
        >
          {isQuerying ? <TelecomQueryButtonPulse /> : <SVIcon name="search" size={20} color={ON_FILL} />}
        </SVPressable>
      ) : (
        <SVIconButton icon="people-outline" label="جهات الاتصال" onPress={on.onOpenContacts} />
      )}
    </View>
  );
}

/**
 * The spinner and the query button share slot, which has the size of an icon control, so swapping
 * them doesn't move the number. minWidth 0 lets the number column shrink beside the buttons, and
 * the left-to-right direction keeps the digits in order in a right-to-left layout. The border's
 * colour is missing here because it depends on the operator and is set during rendering.
 */
export const getPhoneInputSvStyles = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    row: {
      ...row,
      gap: space[2],
      minHeight: 64,
      paddingHorizontal: space[3],
      borderWidth: 1.5,
      borderRadius: radius.lg,
      backgroundColor: colors.surface,
    },
    slot: {
      width: size.iconControl,
      height: size.iconControl,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
    },
    number: { flex: 1, minWidth: 0, paddingVertical: space[1] },
    input: {
      minHeight: size.touch,
      padding: 0,
      color: colors.text,
      fontSize: 21,
      fontWeight: "800",
      textAlign: "center",
      writingDirection: "ltr",
      ...noFocusRing,
    },
    clear: { width: 32, backgroundColor: "transparent" },
    query: { backgroundColor: colors.primary },
  }),
);
