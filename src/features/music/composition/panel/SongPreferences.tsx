/*
 * Lays out one select for each entry of `PREFERENCES` and a button that applies the choices to the
 * style. Values and the open select belong to the parent, so a choice travels up through
 * `onChange` and comes back in `values`.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton } from "../../../../ui";
import type { CompositionFormValues, CompositionPreferences } from "../compositionForm";
import { CompactSelect } from "../../controls/CompactSelect";
import { PREFERENCES, shownPreference } from "./preferences";

interface SongPreferencesProps {
  values: CompositionFormValues;
  /**
   * Gets the complete preferences, not just the changed one: the new choice is merged over those
   * in `values`.
   */
  onChange: (preferences: CompositionPreferences) => void;
  /**
   * The key of the open select, such as "lead". As there is a single value, opening one select
   * closes the other.
   */
  openSelect: string;
  onToggle: (id: string) => void;
  /** Adds the preferences to the style. */
  onApply: () => void;
  disabled: boolean;
  busy: boolean;
}

/** Preferences for voice and rhythm. */
export function SongPreferences({
  values,
  onChange,
  openSelect,
  onToggle,
  onApply,
  disabled,
  busy,
}: SongPreferencesProps) {
  return (
    <View style={styles.preferences}>
      <View style={styles.selects}>
        {PREFERENCES.map(({ key, label, items }) => (
          <View key={key} style={styles.select}>
            <CompactSelect
              id={key}
              label={label}
              value={shownPreference(values, key)}
              items={items}
              onChange={(choice) => onChange({ ...values.preferences, [key]: choice })}
              open={openSelect === key}
              onToggle={onToggle}
              disabled={disabled || busy}
            />
          </View>
        ))}
      </View>
      <SVButton title="تطبيق ضبط النمط" compact disabled={disabled} loading={busy} onPress={onApply} />
    </View>
  );
}

const styles = StyleSheet.create({
  preferences: { gap: SV_SPACE[3] },
  selects: { ...row, alignItems: "flex-start", flexWrap: "wrap", gap: SV_SPACE[3] },
  select: { flexGrow: 1, flexBasis: 120 },
});
