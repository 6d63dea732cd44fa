/*
 * Draws one labelled input for each identity field and reports typing under the field's key. It
 * holds no state: values come from the caller, so typed text lasts only if the caller stores what
 * onChange reports and passes it back.
 */
import { StyleSheet, View } from "react-native";
import { text } from "../../../../lib/text";
import { ownValue } from "../../../../lib/values";
import { row, SV_SPACE, SVReadTogether, SVSurface, SVText, SVTextField } from "../../../../ui";
import type { DigitalIdentityField, FieldValues } from "../fields/identityFields";
import { CardHead } from "./CardHead";

interface DigitalFieldRendererProps {
  title: string;
  fields: readonly DigitalIdentityField[];
  values: FieldValues;
  onChange: (key: string, entered: string) => void;
  onFieldFocus: () => void;
}

/** The card in which the player or account is entered. */
export function DigitalFieldRenderer({
  title,
  fields,
  values,
  onChange,
  onFieldFocus,
}: DigitalFieldRendererProps) {
  // Without fields there is no card at all, not even its title.
  if (!fields.length) return null;
  return (
    <SVSurface bordered style={styles.card}>
      <CardHead icon="person-outline" title={title} />
      {fields.map(({ key, sourceKey, label, placeholder, required, keyboardType }) => {
        // An optional phone number is set apart from other optional fields by the primary color
        // and a hint below the input.
        const isOptionalPhone = key === "phoneNumber" && !required;
        // Keys can come from the provider, and one may be "constructor"; a plain values[key] would
        // then find an inherited function instead of text.
        const entered = ownValue(values, key) ?? "";
        // The ltr flag waits until something is entered, so an empty field does not impose it on
        // the placeholder, which may be the label itself.
        return (
          <View key={`${key} ${sourceKey}`} style={styles.field}>
            <SVReadTogether style={styles.label}>
              <SVText type="label" color="textSecondary" style={styles.name}>
                {label}
              </SVText>
              <SVText type="meta" color={required || isOptionalPhone ? "primary" : "textMuted"}>
                {required ? "مطلوب" : "اختياري"}
              </SVText>
            </SVReadTogether>
            <SVTextField
              aria-label={label}
              value={entered}
              onChangeText={(typed) => onChange(key, typed)}
              onFocus={onFieldFocus}
              placeholder={text(placeholder) || label}
              keyboardType={keyboardType}
              autoCapitalize="none"
              autoCorrect={false}
              ltr={entered !== "" && keyboardType !== "default"}
              hint={isOptionalPhone ? "هذا الرقم لا يمنع تنفيذ الطلب إذا تُرك فارغًا." : undefined}
            />
          </View>
        );
      })}
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[4], padding: SV_SPACE[3] },
  field: { gap: SV_SPACE[2] },
  label: { ...row, gap: SV_SPACE[3] },
  name: { flex: 1 },
});
