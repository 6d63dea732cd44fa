import { useState, type ComponentType } from "react";
import { StyleSheet, Text, View } from "react-native";
import { AppContext, useApp } from "../../../frame/AppContext";
import { useNavigationBackLayer, type TabScreenProps } from "../../../frame/navigation";
import { dismissKeyboard } from "../../../platform/keyboard";
import { getAccountScope } from "../../../services/session/accountScope";
import { signOutOnServer } from "../../../services/session/signOut";
import { row } from "../../../ui/rtl";
import { SVIcon, type SVIconName } from "../../../ui/SVIcon";
import { SVPage } from "../../../ui/SVPage";
import { SVPressable } from "../../../ui/SVPressable";
import { SVTopBar } from "../../../ui/SVTopBar";
import { getSVTheme, themedStyles } from "../../../ui/theme";
import { DeviceSecurityScreen } from "../devices/DeviceSecurityScreen";
import { ProfileScreen } from "../profile/ProfileScreen";
import { SettingsScreen } from "../settings/SettingsScreen";

type SectionKey = "profile" | "settings" | "devices";

const SECTIONS: readonly {
  key: SectionKey;
  label: string;
  icon: SVIconName;
  screen: ComponentType<TabScreenProps>;
}[] = [
  { key: "profile", label: "الملف الشخصي", icon: "person-outline", screen: ProfileScreen },
  { key: "settings", label: "الإعدادات", icon: "options-outline", screen: SettingsScreen },
  { key: "devices", label: "الأجهزة", icon: "shield-checkmark-outline", screen: DeviceSecurityScreen },
];

/** The account tab: the profile, the settings and the devices of whoever is signed in. */
export function SettingsHubScreen(props: TabScreenProps) {
  const { navigation } = props;
  const app = useApp();
  const { isDarkMode } = app;
  const { colors } = getSVTheme(isDarkMode);
  const styles = getStyles(isDarkMode);
  const scope = getAccountScope(app.userInfo);
  const [choice, setChoice] = useState<{ scope: string; section: SectionKey }>({ scope, section: "profile" });
  const section = choice.scope === scope ? choice.section : "profile";
  const Section = SECTIONS.find(({ key }) => key === section)?.screen ?? ProfileScreen;

  const showProfile = () => {
    setChoice({ scope, section: "profile" });
    return true;
  };
  useNavigationBackLayer(navigation, showProfile, section !== "profile");

  const logout = async () => {
    await signOutOnServer();
    await app.logout();
  };

  return (
    <SVPage isDarkMode={isDarkMode} safeTop={false}>
      <SVTopBar isDarkMode={isDarkMode} title="حسابي" onMenu={navigation.openDrawer} />
      <View style={styles.switch} role="tablist">
        {SECTIONS.map(({ key, label, icon }) => {
          const isSelected = key === section;
          const color = isSelected ? colors.primary : colors.textMuted;
          return (
            <SVPressable
              key={key}
              role="tab"
              aria-selected={isSelected}
              onPress={() => {
                dismissKeyboard();
                setChoice({ scope, section: key });
              }}
              style={[styles.segment, isSelected && styles.selected]}
            >
              <SVIcon name={icon} size={17} color={color} />
              <Text style={[styles.label, { color }]} numberOfLines={1}>
                {label}
              </Text>
            </SVPressable>
          );
        })}
      </View>
      <AppContext value={{ ...app, logout }}>
        <View key={scope} style={styles.fill}>
          <Section {...props} />
        </View>
      </AppContext>
    </SVPage>
  );
}

const getStyles = themedStyles(({ colors, type, space, radius, size }) =>
  StyleSheet.create({
    fill: { flex: 1 },
    switch: {
      ...row,
      marginHorizontal: space.page,
      marginBottom: space[2],
      padding: space[1],
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    segment: {
      ...row,
      flex: 1,
      justifyContent: "center",
      gap: space[1],
      minHeight: size.touch,
      borderRadius: radius.sm,
    },
    selected: { backgroundColor: colors.primarySoft },
    label: { ...type.label, flexShrink: 1, writingDirection: "rtl" },
  }),
);
