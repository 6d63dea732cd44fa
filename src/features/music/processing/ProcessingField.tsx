/*
 * Draws one text input bound to one key of the open request. An edit leaves through `onChange` as
 * a patch with just that key, and the text comes back in through `composer`, so the field holds no
 * state.
 */
import { SVTextField } from "../../../ui";
import type { MusicProcessingComposer } from "./openRequest";

export interface ProcessingForm {
  composer: MusicProcessingComposer;
  disabled: boolean;
  onChange: (patch: Partial<MusicProcessingComposer>) => void;
}

interface ProcessingFieldProps {
  form: ProcessingForm;
  name:
    | ("continueAt" | "infillStartS" | "infillEndS")
    | ("title" | "style" | "tags" | "prompt" | "lyrics" | "fullLyrics");
  label: string;
  maxLength?: number;
  multiline?: boolean;
  /** The text is a number of seconds. */
  seconds?: boolean;
}

/** A text field of the open request. */
export function ProcessingField({ form, name, seconds = false, maxLength, ...input }: ProcessingFieldProps) {
  // `label` and `multiline` stay in `input`, which is spread last and would override an equally
  // named prop set before it.
  const { composer, disabled, onChange } = form;
  return (
    <SVTextField
      placeholder={input.label}
      value={composer[name]}
      onChangeText={(typed) => onChange({ [name]: typed })}
      editable={!disabled}
      inputMode={seconds ? "decimal" : "text"}
      ltr={seconds}
      maxLength={maxLength ?? (seconds ? 8 : 1000)}
      {...input}
    />
  );
}
