/*
 * Lets the agent choose among the recharge modes of a network, and passes the key of the pressed
 * one to the parent, which keeps the choice.
 */
import { StyleSheet, View } from "react-native";
import type { RechargeMode } from "../../../services/telecom/policy";
import { SV_SPACE, SVChoiceChips, SVText } from "../../../ui";

interface RechargeModeChipsProps {
  modes: readonly RechargeMode[];
  /**
   * Empty while no mode is chosen; the heading then asks for a choice in the warning colour.
   */
  modeKey: string;
  disabled?: boolean;
  onSelect: (modeKey: string) => void;
}

/** The choice of the recharge mode. Draws nothing if there is only one. */
export function RechargeModeChips({ modes, modeKey, disabled, onSelect }: RechargeModeChipsProps) {
  // Covers an empty list as well as a single mode.
  if (modes.length < 2) return null;
  return (
    <View style={styles.group}>
      <SVText type="label" color={modeKey ? "textMuted" : "warning"}>
        {modeKey ? "طريقة السداد" : "اختر طريقة السداد"}
      </SVText>
      <SVChoiceChips
        label="طريقة السداد"
        layout="fill"
        choices={modes.map(({ key, label }) => ({ value: key, label, disabled }))}
        selected={modeKey}
        onSelect={onSelect}
      />
    </View>
  );
}

const styles = StyleSheet.create({ group: { gap: SV_SPACE[2] } });
