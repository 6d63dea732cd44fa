/*
 * Draws the service groups as titled cards with one pressable row per service. A press either
 * navigates to the row's route or, if it has none, opens the voice sheet on top of this screen.
 * The rows come from `SERVICE_GROUPS`, so a service is added there and not here.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import type { ScreenProps } from "../../../frame/navigation";
import {
  makeStyles,
  row,
  SVIcon,
  SVPage,
  SVPressable,
  SVSurface,
  SVText,
  SVTopBar,
  useSVTheme,
} from "../../../ui";
import { AiVoiceBottomSheet } from "../../ai/voice/AiVoiceBottomSheet";
import { SERVICE_GROUPS } from "./serviceGroups";

/** Lists all services of the app. */
export function ServicesHubScreen({ navigation }: ScreenProps) {
  // One sheet serves the whole screen, so its state lives here and not in a row.
  const [isVoiceOpen, setVoiceOpen] = useState(false);
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Titles serve as React keys, so they must be unique among the groups and within each group. The
  // divider is left out below a group's last row: with four rows, indexes 0 to 2 get one.
  return (
    <SVPage safeTop={false}>
      <SVTopBar title="الخدمات" onMenu={navigation.openDrawer} />
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        {SERVICE_GROUPS.map((group) => (
          <View key={group.title} style={styles.group}>
            <SVText type="section" role="heading">
              {group.title}
            </SVText>
            <SVSurface bordered>
              {group.rows.map(({ title, subtitle, icon, route }, index) => (
                <SVPressable
                  key={title}
                  onPress={() => (route ? navigation.navigate(route) : setVoiceOpen(true))}
                  style={[styles.row, index < group.rows.length - 1 && styles.divider]}
                >
                  <View style={styles.icon}>
                    <SVIcon name={icon} size={21} color={colors.primary} />
                  </View>
                  <View style={styles.texts}>
                    <SVText style={styles.title}>{title}</SVText>
                    <SVText type="meta" color="textMuted">
                      {subtitle}
                    </SVText>
                  </View>
                  <SVIcon name="chevron-back" size={17} color={colors.textMuted} />
                </SVPressable>
              ))}
            </SVSurface>
          </View>
        ))}
      </ScrollView>
      <AiVoiceBottomSheet visible={isVoiceOpen} onClose={() => setVoiceOpen(false)} />
    </SVPage>
  );
}

/**
 * `minHeight` lets a row grow when its texts wrap, where a fixed height would cut them off. `flex:
 * 1` gives the texts the width that the two icons leave.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    content: { gap: space.section, paddingHorizontal: space.page, paddingTop: space[3], paddingBottom: 132 },
    group: { gap: space[3] },
    row: { ...row, gap: space[3], minHeight: 72, paddingHorizontal: space[4], paddingVertical: space[2] },
    divider: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.line },
    icon: {
      width: 42,
      height: 42,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1 },
    title: { fontWeight: "900" },
  }),
);
