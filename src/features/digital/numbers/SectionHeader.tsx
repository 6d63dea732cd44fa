/*
 * Puts an icon before a title that has the heading role, so that screen readers can announce each
 * section of the two tabs as a heading.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVIcon, type SVIconName, SVText, useSVTheme } from "../../../ui";

interface SectionHeaderProps {
  icon: SVIconName;
  title: string;
}

export function SectionHeader({ icon, title }: SectionHeaderProps) {
  const { colors } = useSVTheme();
  return (
    <View style={styles.header}>
      <SVIcon name={icon} size={19} color={colors.primary} />
      <SVText type="section" role="heading">
        {title}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({ header: { ...row, gap: SV_SPACE[2] } });
