import type { Ref } from "react";
import { TextInput, type TextInputProps } from "react-native";
import { useDrawnPress } from "./drawnPress";
import { ReplacedTextInput } from "./ReplacedTextInput";
import { forgetPress } from "./secondPress";

export interface SVTextInputProps extends TextInputProps {
  ref?: Ref<TextInput>;
  /** Without an event, as a field that has lost the focus by being replaced reports none. */
  onBlur?: () => void;
  /** For amounts and quantities: once the user has left the field, the next entry replaces its text. */
  replaceTextOnEntry?: boolean;
  /** What such a field shows after the user has left it. It shows `value` by default. */
  leftText?: string;
  /** Called when the user leaves such a field, also by closing the keyboard. */
  onLeave?: () => void;
}

/**
 * React Native's text input without any style, for fields that don't look like `SVTextField`. Presses wait until its text
 * has been drawn.
 */
export function SVTextInput({
  replaceTextOnEntry = false,
  onChangeText,
  onSubmitEditing,
  ...input
}: SVTextInputProps) {
  const Input = replaceTextOnEntry ? ReplacedTextInput : TextInput;
  const { press: submit, noteEntry } = useDrawnPress<Parameters<NonNullable<typeof onSubmitEditing>>[0]>(
    (event) => onSubmitEditing?.(event),
    true,
  );
  return (
    <Input
      {...input}
      onChangeText={(typed) => {
        forgetPress();
        noteEntry();
        onChangeText?.(typed);
      }}
      // Also without a handler: the text may bring one before the press is handled.
      onSubmitEditing={submit}
    />
  );
}
