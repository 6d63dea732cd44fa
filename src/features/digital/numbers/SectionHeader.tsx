import { StyleSheet, View } from "react-native";
import { row } from "../../../ui/rtl";
import { SVIcon, type SVIconName } from "../../../ui/SVIcon";
import { SVText } from "../../../ui/SVText";
import { getSVTheme, SV_SPACE } from "../../../ui/theme";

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
