import { StyleSheet, Text, View } from "react-native";
import { rtlText } from "../ui/rtl";
import { SVIcon } from "../ui/SVIcon";
import { SVPage } from "../ui/SVPage";
import { SVTopBar } from "../ui/SVTopBar";
import { themedStyles } from "../ui/theme";
import { useApp } from "./AppContext";
import type { AppNavigation } from "./navigation";

interface SectionUnavailableProps {
  navigation: AppNavigation;
  title: string;
  /** A tab has nothing to go back to; it offers the menu instead. */
  isTab?: boolean;
}

/** Stands in for every section that this version of the app doesn't have. */
export function SectionUnavailable({ navigation, title, isTab = false }: SectionUnavailableProps) {
  const { isDarkMode } = useApp();
  const styles = getStyles(isDarkMode);
  return (
    <SVPage isDarkMode={isDarkMode} safeTop={!isTab}>
      <SVTopBar
        isDarkMode={isDarkMode}
        title={title}
        onBack={isTab ? undefined : () => navigation.goBack()}
        onMenu={isTab ? navigation.openDrawer : undefined}
      />
      <View style={styles.body}>
        <SVIcon name="time-outline" size={40} color={styles.icon.color} />
        <Text style={styles.title}>هذا القسم غير متاح بعد</Text>
        <Text style={styles.text}>سيظهر هنا في إصدار لاحق من التطبيق.</Text>
      </View>
    </SVPage>
  );
}

const getStyles = themedStyles(({ colors, type, space }) =>
  StyleSheet.create({
    body: { flex: 1, alignItems: "center", justifyContent: "center", gap: space[2], padding: space.page },
    icon: { color: colors.textMuted },
    title: { ...type.section, ...rtlText, color: colors.text, textAlign: "center" },
    text: { ...type.body, ...rtlText, color: colors.textMuted, textAlign: "center" },
  }),
);
