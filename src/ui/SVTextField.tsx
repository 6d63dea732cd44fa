/*
 * Puts a label, a framed box and a line of help around `SVTextInput`. The text itself stays with
 * the caller, whose remaining props pass straight through to the input; only the focus is kept
 * here, to colour the frame and the icon. An error replaces the hint and is announced as an alert.
 */
import { useState, type ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type TextInputProps, type ViewStyle } from "react-native";
import { makeStyles, useSVTheme } from "./darkMode";
import { row, rtlText } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVText } from "./SVText";
import { SVTextInput, type SVTextInputProps } from "./SVTextInput";
import { noFocusRing } from "./theme";

/**
 * `style` is left out of the input's props and declared anew below, because here it belongs to the
 * whole field with its label and help line. `inputStyle` reaches the text input.
 */
export interface SVTextFieldProps extends Omit<SVTextInputProps, "style"> {
  label?: string;
  /** Shown under the field, which turns red. */
  error?: string;
  /** Shown under the field while there is no error. */
  hint?: string;
  icon?: SVIconName;
  /** A small control inside the field at its left end. */
  trailing?: ReactNode;
  /** The content is a number, code, link or password. */
  ltr?: boolean;
  style?: StyleProp<ViewStyle>;
  inputStyle?: TextInputProps["style"];
}

export function SVTextField({
  label,
  error,
  hint,
  icon,
  trailing,
  ltr = false,
  style,
  inputStyle,
  onFocus,
  onBlur,
  ...input
}: SVTextFieldProps) {
  // Follows the input's own events, so `onFocus` and `onBlur` are taken out of the passed props
  // and called from the handlers below. Left in `input`, they would be overridden and never reach
  // the caller.
  const [isFocused, setFocused] = useState(false);
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Compared with false because `editable` is usually left out, and undefined means that the field
  // can be edited.
  const isLocked = input.editable === false;
  return (
    <View style={[styles.field, style]}>
      {label ? (
        <SVText type="label" color="textSecondary">
          {label}
        </SVText>
      ) : null}
      <View
        style={[
          styles.box,
          isFocused && styles.focused,
          Boolean(error) && styles.wrong,
          isLocked && styles.locked,
        ]}
      >
        {icon ? <SVIcon name={icon} size={19} color={isFocused ? colors.primary : colors.textMuted} /> : null}
        <SVTextInput
          aria-label={label}
          placeholderTextColor={colors.textMuted}
          selectionColor={colors.primary}
          {...input}
          onFocus={(event) => {
            // The frame is updated first, then the caller is told; the event is handed on
            // unchanged.
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={() => {
            // No event is passed on, since `SVTextInput` declares its `onBlur` without one.
            setFocused(false);
            onBlur?.();
          }}
          style={[styles.input, ltr && styles.ltr, input.multiline && styles.multiline, inputStyle]}
        />
        {trailing}
      </View>
      {error || hint ? (
        <SVText type="label" color={error ? "danger" : "textMuted"} role={error ? "alert" : undefined}>
          {error || hint}
        </SVText>
      ) : null}
    </View>
  );
}

/**
 * The order in the box's style list decides between these: `wrong` comes after `focused`, so a
 * field with an error keeps its red border while the user types in it. The input is 2 points lower
 * than `size.field` because the box adds a border of 1 above and below. `minWidth: 0` lets the
 * input shrink beside the icon and the trailing control.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    field: { gap: space[2] },
    box: {
      ...row,
      gap: space[2],
      minHeight: size.field,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    focused: { borderColor: colors.primary },
    wrong: { borderColor: colors.danger },
    locked: { opacity: 0.6 },
    input: {
      ...rtlText,
      flex: 1,
      minWidth: 0,
      minHeight: size.field - 2,
      padding: 0,
      color: colors.text,
      fontSize: 15,
      fontWeight: "700",
      ...noFocusRing,
    },
    ltr: { writingDirection: "ltr" },
    multiline: { minHeight: 96, paddingVertical: space[3], textAlignVertical: "top" },
  }),
);
