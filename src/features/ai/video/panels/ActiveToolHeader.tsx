/*
 * Draws the row above an opened tool, with its icon, its title and a button that hands control
 * back through `onBack`. Icon and title are looked up in the tool's catalog card, so a change
 * there shows here without an edit.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVButton, SVIcon, SVText, useSVTheme } from "../../../../ui";
import { getToolCard, type VideoToolId } from "../catalog/tools";

interface ActiveToolHeaderProps {
  tool: VideoToolId;
  onBack: () => void;
}

export function ActiveToolHeader({ tool, onBack }: ActiveToolHeaderProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  const { title, icon } = getToolCard(tool);
  return (
    <View style={styles.header}>
      <View style={styles.icon}>
        <SVIcon name={icon} size={20} color={colors.primary} />
      </View>
      <SVText style={styles.title}>{title}</SVText>
      <SVButton title="كل الأدوات" icon="grid-outline" variant="ghost" compact onPress={onBack} />
    </View>
  );
}

/**
 * The title's `flex: 1` takes the width left by the 38-point icon box and the button.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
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
