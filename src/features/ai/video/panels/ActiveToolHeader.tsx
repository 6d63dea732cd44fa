import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SVButton, SVIcon, SVText, themedStyles } from "../../../../ui";
import { getToolCard, type VideoToolId } from "../catalog/tools";

interface ActiveToolHeaderProps {
  isDarkMode: boolean;
  tool: VideoToolId;
  onBack: () => void;
}

export function ActiveToolHeader({ isDarkMode, tool, onBack }: ActiveToolHeaderProps) {
  const styles = stylesOf(isDarkMode);
  const { title, icon } = getToolCard(tool);
  return (
    <View style={styles.header}>
      <View style={styles.icon}>
        <SVIcon name={icon} size={20} color={getSVTheme(isDarkMode).colors.primary} />
      </View>
      <SVText isDarkMode={isDarkMode} style={styles.title}>
        {title}
      </SVText>
      <SVButton
        isDarkMode={isDarkMode}
        title="كل الأدوات"
        icon="grid-outline"
        variant="ghost"
        compact
        onPress={onBack}
      />
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    header: { ...row, gap: space[3] },
    icon: {
      width: 38,
      height: 38,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    title: { flex: 1, fontWeight: "900" },
  }),
);
