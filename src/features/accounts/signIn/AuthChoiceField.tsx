/*
 * Shows the picked value as a pressable field and opens a centred modal with the options as radio
 * rows. The caller owns the value; only the open state of the list is kept here. Pressing an
 * option closes the list and reports its key through onChange, and the field shows the new label
 * once the caller passes that key back as value.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { FLAG_FONT } from "../../../platform/flagFont";
import { dismissKeyboard } from "../../../platform/keyboard";
import { Text } from "../../../platform/Text";
import {
  row,
  rtlText,
  SV_RADIUS,
  SV_SIZE,
  SV_SPACE,
  SV_TYPE,
  SVIcon,
  SVPressable,
  SVSafeModal,
  useSVTheme,
} from "../../../ui";

/**
 * Key is the caller's own union of string keys, so onChange returns one of those instead of a bare
 * string. Keys must be unique within options, as they find the selected option and also serve as
 * React keys.
 */
export interface AuthChoiceFieldProps<Key extends string> {
  label: string;
  /** Empty until something was picked. */
  value: Key | "";
  options: readonly { key: Key; label: string }[];
  onChange: (key: Key) => void;
  disabled?: boolean;
}

/** A field whose value is picked from a short list. */
export function AuthChoiceField<Key extends string>(props: AuthChoiceFieldProps<Key>) {
  const { label, value, options, onChange, disabled = false } = props;
  const [isOpen, setIsOpen] = useState(false);
  const { colors } = useSVTheme();
  // A value that matches no option, such as the empty one, leaves this undefined. The field then
  // shows a muted prompt built from the label: "الدولة" becomes "اختر الدولة".
  const selected = options.find(({ key }) => key === value);
  const shownValue = selected?.label ?? `اختر ${label}`;

  // The keyboard is put away first, because the list has nothing to type into and its modal is set
  // not to adapt to the keyboard.
  const open = () => {
    dismissKeyboard();
    setIsOpen(true);
  };
  // Picking the option that is already selected calls onChange as well.
  const pick = (key: Key) => {
    setIsOpen(false);
    onChange(key);
  };

  // With a selection the visible text is only the option's label, so the aria-label puts the
  // field's name before it. The modal also needs !disabled, so a field that becomes disabled while
  // its list is open hides the list.
  return (
    <>
      <SVPressable
        aria-label={selected ? `${label}: ${shownValue}` : shownValue}
        aria-expanded={isOpen}
        aria-disabled={disabled}
        disabled={disabled}
        onPress={open}
        style={[styles.field, { borderColor: colors.line, backgroundColor: colors.surfaceSubtle }]}
      >
        <Text style={[styles.value, { color: selected ? colors.text : colors.textMuted }]} numberOfLines={1}>
          {shownValue}
        </Text>
        <SVIcon name="chevron-down" size={18} color={colors.textMuted} />
      </SVPressable>
      <SVSafeModal
        label={label}
        visible={isOpen && !disabled}
        presentation="center"
        animationType="fade"
        keyboardAware={false}
        onRequestClose={() => setIsOpen(false)}
      >
        <View style={styles.list} role="radiogroup">
          <Text style={[styles.title, { color: colors.text }]}>{label}</Text>
          {options.map((option) => {
            // Drives the radio state, the icon's shape and its colour together, so the selection
            // can be told without seeing colour.
            const isSelected = option.key === value;
            return (
              <SVPressable
                key={option.key}
                role="radio"
                aria-checked={isSelected}
                onPress={() => pick(option.key)}
                style={styles.option}
              >
                <Text style={[styles.value, { color: colors.text }]}>{option.label}</Text>
                <SVIcon
                  name={isSelected ? "checkmark-circle" : "ellipse-outline"}
                  size={21}
                  color={isSelected ? colors.primary : colors.textMuted}
                />
              </SVPressable>
            );
          })}
        </View>
      </SVSafeModal>
    </>
  );
}

/**
 * The value style serves both the field and the option rows, so a label with a flag is drawn in
 * the same font before and after it is picked. In both places flex: 1 lets the text fill the row
 * and pushes the icon to its end.
 */
const styles = StyleSheet.create({
  field: {
    ...row,
    gap: SV_SPACE[2],
    minHeight: SV_SIZE.field,
    paddingHorizontal: SV_SPACE[3],
    borderWidth: 1,
    borderRadius: SV_RADIUS.md,
  },
  value: { ...SV_TYPE.body, ...rtlText, flex: 1, fontFamily: FLAG_FONT, fontSize: 15 },
  list: { padding: SV_SPACE[5], gap: SV_SPACE[2] },
  title: { ...SV_TYPE.section, ...rtlText },
  option: { ...row, gap: SV_SPACE[3], minHeight: SV_SIZE.button },
});
