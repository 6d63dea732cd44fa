import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet, TextInput } from "react-native";
import { onTextDrawn } from "../platform/drawnText";
import { focusedField } from "../platform/focusedField";
import { onKeyboardHide } from "../platform/keyboard";
import { makeStyles, useSVTheme } from "./darkMode";
import type { SVTextInputProps } from "./SVTextInput";

/** Android takes a colour without any opacity for none, and would show the usual caret. */
const INVISIBLE = "rgba(0, 0, 0, 0.01)";

/** For browsers. */
const NO_CARET = { caretColor: "transparent" };

/** True if all characters of `part` are in the text, in their order. */
function hasAllOf(part: string, text: string): boolean {
  return ![...text].reduce((rest, character) => (rest.startsWith(character) ? rest.slice(1) : rest), part);
}

/**
 * A text input whose text is replaced by the next entry once the user has left it. From then on, the text is only the
 * placeholder, so new digits can't join it, wherever a press puts the caret.
 */
export function ReplacedTextInput({
  value = "",
  leftText = value,
  placeholder,
  onChangeText,
  onFocus,
  onBlur,
  onLeave,
  onKeyPress,
  style,
  ...input
}: SVTextInputProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const [fieldId, setFieldId] = useState(0);
  const [isFocused, setFocused] = useState(false);
  /** The value to which the last entry has led; undefined until that was drawn, and null once the user has left. */
  const [typedValue, setTypedValue] = useState<string | null | undefined>(null);
  if (typedValue === undefined) setTypedValue(value);
  // The app may have filled in another value meanwhile.
  const isTyping = typedValue === undefined || typedValue === value;
  const shownValue = isTyping ? value : "";
  const isLeft = !isTyping && leftText !== "";

  /** What Android has reported, also before it has been drawn. */
  const reported = useRef({ fieldId, isTyping, text: "" });
  useEffect(() => {
    if (shownValue) return undefined;
    reported.current.isTyping = false;
    return onTextDrawn(() => {
      reported.current.text = "";
    });
  }, [shownValue]);

  function enter(entered: string): void {
    const { isTyping: wasTyping, text } = reported.current;
    // After the user has left the field, keys change its old text until Android has emptied it.
    const isOldChanged = !wasTyping && text !== "" && (hasAllOf(text, entered) || hasAllOf(entered, text));
    // The field was replaced, or the app has taken its focus, as chips do that fill in another value.
    const isLate = reported.current.fieldId !== fieldId || (isFocused && !focusedField());
    const isMixed = isOldChanged || isLate;
    const newestFieldId = isMixed ? fieldId + 1 : fieldId;
    reported.current = { fieldId: newestFieldId, isTyping: !isMixed, text: isMixed ? "" : entered };
    setFieldId(newestFieldId);
    setTypedValue(isMixed ? null : undefined);
    onChangeText?.(isMixed ? "" : entered);
    // The new field doesn't have the focus.
    if (isMixed) blur();
  }

  function blur(): void {
    setFocused(false);
    onBlur?.();
  }

  function leave(): void {
    reported.current.isTyping = false;
    setTypedValue(null);
    onLeave?.();
  }
  // When the back button closes the keyboard, Android leaves the focus in the field.
  const leaveWithKeyboard = useEffectEvent(leave);
  useEffect(() => onKeyboardHide(() => leaveWithKeyboard()), []);

  return (
    <TextInput
      key={fieldId}
      {...input}
      value={shownValue}
      placeholder={isLeft ? leftText : placeholder}
      placeholderTextColor={isLeft ? colors.text : colors.textMuted}
      // Screen readers don't say a placeholder like a value.
      aria-label={isLeft ? `${input["aria-label"]} ${leftText}` : input["aria-label"]}
      cursorColor={isLeft ? INVISIBLE : colors.primary}
      onFocus={(event) => {
        setFocused(true);
        onFocus?.(event);
      }}
      onBlur={() => {
        blur();
        leave();
      }}
      onKeyPress={(event) => {
        if (isLeft && event.nativeEvent.key === "Backspace") onChangeText?.("");
        onKeyPress?.(event);
      }}
      onChangeText={enter}
      style={[style, isLeft && isFocused && styles.marked]}
    />
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    marked: {
      ...NO_CARET,
      // Room beside the digits that doesn't move them.
      marginHorizontal: -space[1],
      paddingHorizontal: space[1],
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
  }),
);
