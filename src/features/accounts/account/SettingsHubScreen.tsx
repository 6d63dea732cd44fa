/*
 * Shows one of three account sections under a shared top bar and tabs. The chosen tab is stored
 * together with the account scope, and the content is keyed by that scope, so a change of account
 * returns to the profile and mounts the section afresh.
 */
import { useState, type ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { useNavigationBackLayer, type ScreenProps } from "../../../frame/navigation";
import { getAccountScope } from "../../../services/session/accountScope";
import { SV_SPACE, SVPage, type SVTab, SVTabs, SVTopBar } from "../../../ui";
import { DeviceSecurityScreen } from "../devices/DeviceSecurityScreen";
import { ProfileScreen } from "../profile/ProfileScreen";
import { SettingsScreen } from "../settings/SettingsScreen";

type SectionKey = "profile" | "settings" | "devices";

/**
 * Drives both the tab bar and the choice of component, so a new section needs only a key and an
 * entry here.
 */
const SECTIONS: readonly (SVTab<SectionKey> & { screen: ComponentType<ScreenProps> })[] = [
  { key: "profile", label: "الملف الشخصي", icon: "person-outline", screen: ProfileScreen },
  { key: "settings", label: "الإعدادات", icon: "options-outline", screen: SettingsScreen },
  { key: "devices", label: "الأجهزة", icon: "shield-checkmark-outline", screen: DeviceSecurityScreen },
];

/** The account tab: the profile, the settings and the devices of the signed-in account. */
export function SettingsHubScreen(props: ScreenProps) {
  const { navigation } = props;
  const { userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  const [choice, setChoice] = useState<{ scope: string; section: SectionKey }>({ scope, section: "profile" });
  // A choice made under another scope is ignored in the same render, without an effect to reset
  // it. With "devices" chosen under scope A, scope B starts at "profile".
  const section = choice.scope === scope ? choice.section : "profile";
  const Section = SECTIONS.find(({ key }) => key === section)?.screen ?? ProfileScreen;

  const showProfile = () => {
    setChoice({ scope, section: "profile" });
    return true;
  };
  // The last argument is false on the profile, where there is no earlier section to go back to.
  useNavigationBackLayer(navigation, showProfile, section !== "profile");

  return (
    <SVPage safeTop={false}>
      <SVTopBar title="حسابي" onMenu={navigation.openDrawer} />
      <SVTabs
        tabs={SECTIONS}
        selected={section}
        onSelect={(selected) => setChoice({ scope, section: selected })}
        style={styles.tabs}
      />
      <View key={scope} style={styles.fill}>
        <Section {...props} />
      </View>
    </SVPage>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  tabs: { marginHorizontal: SV_SPACE.page, marginBottom: SV_SPACE[2] },
});
