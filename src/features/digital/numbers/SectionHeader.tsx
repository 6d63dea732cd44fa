import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SV_SPACE, SVIcon, type SVIconName, SVText } from "../../../ui";

interface SectionHeaderProps {
  isDarkMode: boolean;
  icon: SVIconName;
  title: string;
}

export function SectionHeader({ isDarkMode, icon, title }: SectionHeaderProps) {
  return (
    <View style={styles.header}>
      <SVIcon name={icon} size={19} color={getSVTheme(isDarkMode).colors.primary} />
      <SVText isDarkMode={isDarkMode} type="section" role="heading">
        {title}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({ header: { ...row, gap: SV_SPACE[2] } });
