/*
 * Draws the side menu in a transparent modal: a backdrop that closes it, and a panel with a
 * header, a scrolling body and a fixed footer. It holds no state of its own; the parent decides
 * whether it is visible, which routes it lists and what a press leads to. Profile, menu rows and
 * shortcuts all go through `onNavigate`. The update check alone also closes the drawer and sends
 * an app event.
 */
import { AccessibilityInfo, Modal, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { MANUAL_UPDATE_CHECK_EVENT } from "../../features/updates/updateEvents";
import { contactSupport } from "../../frame/contactSupport";
import type { RouteName } from "../../frame/navigation";
import { appEvents } from "../../lib/appEvents";
import { raiseAlerts } from "../../platform/alert";
import { Text } from "../../platform/Text";
import type { UserInfo } from "../../services/account/userInfo";
import { SVIcon, SVIconButton, type SVIconName, SVPressable, useSVTheme } from "../../ui";
import { HOME_ROUTE, MAIN_TAB_ROUTE_BY_ID } from "../navigation/routeStack";
import type { DrawerItem } from "../screens";
import { DrawerProfile } from "./DrawerProfile";
import { useDrawerStyles } from "./drawerStyles";

/** For screen readers. */
const NAME = "القائمة الجانبية";

/**
 * These routes have `showInDrawer` false in the screen table, so the shortcuts don't repeat rows
 * of the menu. The route serves as the React key and must occur only once here.
 */
const SHORTCUTS: readonly { label: string; route: RouteName; icon: SVIconName }[] = [
  { label: "كريبتو", route: "Crypto", icon: "wallet-outline" },
  { label: "الأرقام", route: "SMS", icon: "chatbubbles-outline" },
  { label: "السوشيال", route: "SMM", icon: "share-social-outline" },
  { label: "AI", route: "AI_IMAGE", icon: "sparkles-outline" },
];

interface PremiumDrawerProps {
  visible: boolean;
  /**
   * Called by the close button, the backdrop, the system's back action and the update check.
   */
  onClose: () => void;
  userInfo: UserInfo | null;
  /**
   * On a route that isn't in `menuItems`, such as one of the shortcuts, no row is marked.
   */
  currentRoute: string;
  /**
   * Shown in the given order.
   */
  menuItems: readonly DrawerItem[];
  /**
   * Menu rows, shortcuts and the profile call this without `onClose`, so it is up to the parent to
   * hide the drawer after a move.
   */
  onNavigate: (route: RouteName) => void;
  onLogout: () => void;
}

/** The side menu at the right edge, with the user's profile, the routes, support and sign-out. */
export default function PremiumDrawer(props: PremiumDrawerProps) {
  const { visible, onClose, userInfo, currentRoute, menuItems, onNavigate, onLogout } = props;
  const { width } = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const { colors } = useSVTheme();
  const styles = useDrawerStyles();
  // On a window 400 wide the panel takes 352 and leaves a strip of the backdrop to press; from
  // about 410 on it stays at 360. The paddings clear the system bars but keep a minimum: a top
  // inset of 24 gives 28, and none gives 10.
  const panelSize = {
    width: Math.min(width * 0.88, 360),
    paddingTop: Math.max(10, insets.top + 4),
    paddingBottom: Math.max(8, insets.bottom + 5),
  };

  // Goes to the home route, since the shell renders the update bar only on the home tab. The event
  // is sent last and marked as manual, which tells listeners that the user asked for this check.
  const checkForUpdates = () => {
    onClose();
    onNavigate(HOME_ROUTE);
    appEvents.emit(MANUAL_UPDATE_CHECK_EVENT, { manual: true, source: "drawer" });
  };

  // The backdrop comes before the panel, so the panel lies over it and only presses beside the
  // panel close the menu.
  return (
    <Modal
      aria-label={NAME}
      visible={visible}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
      onShow={() => {
        // Waits for `onShow`, because the modal now lies above what was on screen before, alerts
        // included.
        raiseAlerts();
        AccessibilityInfo.announceForAccessibility(NAME);
      }}
    >
      <View style={styles.layer}>
        <SVPressable style={StyleSheet.absoluteFill} aria-label="إغلاق القائمة" onPress={onClose} />
        <View style={[styles.panel, panelSize]}>
          <View style={styles.header}>
            <SVIconButton icon="close" label="إغلاق" onPress={onClose} />
            <View style={styles.brand}>
              <Text style={styles.brandName}>Sarvo</Text>
              <View style={styles.brandMark}>
                <Text style={styles.brandLetters}>SV</Text>
              </View>
            </View>
          </View>

          <ScrollView style={styles.body} contentContainerStyle={styles.content}>
            <DrawerProfile user={userInfo} onPress={() => onNavigate(MAIN_TAB_ROUTE_BY_ID.settings)} />

            <Text style={styles.sectionTitle}>التنقل</Text>
            <View style={styles.menu}>
              {menuItems.map((item, index) => {
                // Compares names, not labels, as two routes could carry the same label.
                const isActive = item.name === currentRoute;
                // The last row gets no divider: with seven rows, that is index 6. The active style
                // comes last in the list, so it wins over the other two where they set the same
                // property.
                return (
                  <SVPressable
                    key={item.name}
                    aria-current={isActive ? "page" : undefined}
                    onPress={() => onNavigate(item.name)}
                    style={[
                      styles.menuRow,
                      index < menuItems.length - 1 && styles.divider,
                      isActive && styles.activeRow,
                    ]}
                  >
                    <SVIcon
                      name={isActive ? item.activeIcon : item.icon}
                      size={19}
                      color={isActive ? colors.primary : colors.textMuted}
                    />
                    <Text style={[styles.menuLabel, isActive && styles.activeLabel]}>
                      {item.label || item.name}
                    </Text>
                    {isActive ? (
                      <View style={styles.dot} />
                    ) : (
                      <SVIcon name="chevron-back" size={15} color={colors.textMuted} />
                    )}
                  </SVPressable>
                );
              })}
            </View>

            <Text style={styles.sectionTitle}>اختصارات</Text>
            <View style={styles.shortcuts}>
              {SHORTCUTS.map(({ label, route, icon }) => (
                <SVPressable key={route} style={styles.shortcut} onPress={() => onNavigate(route)}>
                  <SVIcon name={icon} size={20} color={colors.primary} />
                  <Text style={styles.shortcutLabel} numberOfLines={1}>
                    {label}
                  </Text>
                </SVPressable>
              ))}
            </View>

            <SVPressable style={[styles.menuRow, styles.updateRow]} onPress={checkForUpdates}>
              <SVIcon name="cloud-download-outline" size={19} color={colors.primary} />
              <Text style={styles.menuLabel}>فحص التحديثات</Text>
              <SVIcon name="refresh-outline" size={16} color={colors.textMuted} />
            </SVPressable>
          </ScrollView>

          <View style={styles.footer}>
            <FooterButton
              title="الدعم"
              icon="chatbubble-ellipses-outline"
              color={colors.success}
              onPress={contactSupport}
            />
            <FooterButton title="خروج" icon="log-out-outline" color={colors.danger} onPress={onLogout} />
          </View>
        </View>
      </View>
    </Modal>
  );
}

/**
 * The title is the button's only text, so it has to say what the button does.
 */
interface FooterButtonProps {
  title: string;
  icon: SVIconName;
  /**
   * Applied to both the icon and the title, to set support apart from sign-out.
   */
  color: string;
  onPress: () => void;
}

/**
 * The colour comes after the shared label style, so it overrides a colour set there.
 */
function FooterButton({ title, icon, color, onPress }: FooterButtonProps) {
  const styles = useDrawerStyles();
  return (
    <SVPressable style={styles.footerButton} onPress={onPress}>
      <SVIcon name={icon} size={18} color={color} />
      <Text style={[styles.footerLabel, { color }]}>{title}</Text>
    </SVPressable>
  );
}
