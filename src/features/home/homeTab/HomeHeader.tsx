/*
 * Draws the top bar of the home tab: menu button, brand and greeting, notification bell and theme
 * switch. Menu and theme presses go to the parent, while the bell gets its own data and renders
 * nothing if no user is signed in.
 */
import { StyleSheet, View } from "react-native";
import { nameText, row, SV_SPACE, SVIconButton, SVText, useDarkMode, useSVTheme } from "../../../ui";
import { NotificationBell } from "../notifications/NotificationBell";

interface HomeHeaderProps {
  /** The account's business name, if it has one. */
  greeting: string;
  onMenu: () => void;
  onToggleTheme: () => void;
}

export function HomeHeader({ greeting, onMenu, onToggleTheme }: HomeHeaderProps) {
  const isDarkMode = useDarkMode();
  const { line, surface } = useSVTheme().colors;
  // The same border and surface that NotificationBell gives its button. Change both together, or
  // the three buttons stop matching.
  const likeTheBell = { borderWidth: 1, borderColor: line, backgroundColor: surface };
  // The theme button shows the mode it switches to: a sun in dark mode, a moon in light mode.
  return (
    <View style={styles.header}>
      <SVIconButton icon="menu-outline" label="فتح القائمة" onPress={onMenu} style={likeTheBell} />
      <View style={styles.identity}>
        <SVText type="meta" color="primary" style={styles.brand}>
          SARVO
        </SVText>
        <SVText type="section" numberOfLines={1} role="heading" style={styles.greeting}>
          {greeting}
        </SVText>
      </View>
      <NotificationBell />
      <SVIconButton
        icon={isDarkMode ? "sunny-outline" : "moon-outline"}
        label={isDarkMode ? "تفعيل الوضع النهاري" : "تفعيل الوضع الليلي"}
        onPress={onToggleTheme}
        style={likeTheBell}
      />
    </View>
  );
}

/**
 * The identity block takes the space left by the buttons. Its minWidth of 0 lets it shrink below
 * its text's width, so a long name is cut to one line and doesn't push the buttons out.
 */
const styles = StyleSheet.create({
  header: {
    ...row,
    gap: SV_SPACE[3],
    minHeight: 58,
    paddingHorizontal: SV_SPACE.page,
    paddingVertical: SV_SPACE[1],
  },
  identity: { flex: 1, minWidth: 0 },
  brand: { letterSpacing: 2, fontWeight: "900" },
  greeting: { ...nameText, fontWeight: "900" },
});
