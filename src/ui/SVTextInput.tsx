import type { Ref } from "react";
import { TextInput, type TextInputProps } from "react-native";
import { useDrawnPress } from "./drawnPress";
import { forgetPress } from "./secondPress";

export interface SVTextInputProps extends TextInputProps {
  ref?: Ref<TextInput>;
}

/**
 * React Native's text input without any style, for fields that don't look like `SVTextField`. Presses wait until its text
 * has been drawn.
 */
export function SVTextInput({ onChangeText, onSubmitEditing, ...input }: SVTextInputProps) {
  const { press: submit, noteEntry } = useDrawnPress<Parameters<NonNullable<typeof onSubmitEditing>>[0]>(
    (event) => onSubmitEditing?.(event),
    true,
  );
  return (
    <TextInput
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
