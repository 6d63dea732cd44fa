/*
 * Draws the top row of a panel, with the title above the subtitle and a compact button beside them
 * that calls onOperations. The text column has flex 1, so it takes the width the button leaves and
 * long texts wrap there.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVText } from "../../../../ui";

interface PanelHeaderProps {
  title: string;
  subtitle: string;
  onOperations: () => void;
}

export function PanelHeader({ title, subtitle, onOperations }: PanelHeaderProps) {
  return (
    <View style={styles.header}>
      <View style={styles.texts}>
        <SVText type="section" role="heading">
          {title}
        </SVText>
        <SVText color="textSecondary">{subtitle}</SVText>
      </View>
      <SVButton title="العمليات" icon="time-outline" variant="secondary" compact onPress={onOperations} />
    </View>
  );
}

const styles = StyleSheet.create({
  header: { ...row, gap: SV_SPACE[3] },
  texts: { flex: 1, gap: SV_SPACE[1] },
});
