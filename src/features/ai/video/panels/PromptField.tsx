/*
 * Renders a controlled multiline field for a prompt, with a left-to-right counter below it. The
 * parent owns the text.
 */
import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVText, SVTextField } from "../../../../ui";
import { PROMPT_LIMIT } from "../request/validation";

interface PromptFieldProps {
  label: string;
  placeholder: string;
  value: string;
  onChange: (prompt: string) => void;
  onFocus: () => void;
}

export function PromptField({ label, placeholder, value, onChange, onFocus }: PromptFieldProps) {
  // The typed text is cut again before onChange, so the parent's value stays within PROMPT_LIMIT
  // even if the field passes more than maxLength. The counter measures the trimmed text, so " بحر
  // " counts as 3.
  return (
    <View style={styles.field}>
      <SVTextField
        label={label}
        placeholder={placeholder}
        value={value}
        onChangeText={(typed) => onChange(typed.slice(0, PROMPT_LIMIT))}
        onFocus={onFocus}
        maxLength={PROMPT_LIMIT}
        multiline
        inputStyle={styles.words}
      />
      <SVText type="label" color="textMuted" align="left" ltr>
        {`${value.trim().length}/${PROMPT_LIMIT}`}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: SV_SPACE[1] },
  words: { height: 128, lineHeight: 24 },
});
