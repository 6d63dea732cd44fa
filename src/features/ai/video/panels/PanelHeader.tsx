import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVText } from "../../../../ui";

interface PanelHeaderProps {
  isDarkMode: boolean;
  title: string;
  subtitle: string;
  onOperations: () => void;
}

export function PanelHeader({ isDarkMode, title, subtitle, onOperations }: PanelHeaderProps) {
  return (
    <View style={styles.header}>
      <View style={styles.texts}>
        <SVText isDarkMode={isDarkMode} type="section" role="heading">
          {title}
        </SVText>
        <SVText isDarkMode={isDarkMode} color="textSecondary">
          {subtitle}
        </SVText>
      </View>
      <SVButton
        isDarkMode={isDarkMode}
        title="العمليات"
        icon="time-outline"
        variant="secondary"
        compact
        onPress={onOperations}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  header: { ...row, gap: SV_SPACE[3] },
  texts: { flex: 1, gap: SV_SPACE[1] },
});
