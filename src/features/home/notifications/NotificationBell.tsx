/*
 * Shows the bell with its unread badge and owns the open state of the notifications sheet. The
 * outer component waits for a signed-in user and derives a scope from it; the inner one subscribes
 * to that scope's store, starts it and passes its state to the sheet. The badge and the sheet
 * therefore show the same unread count.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import { StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { ON_FILL, SV_RADIUS, SVIconButton, SVText, useSVTheme } from "../../../ui";
import { countUnread } from "./notificationItem";
import { getNotificationScope } from "./notificationRecords";
import { getNotificationStore, OPEN_LIST_SYNC_INTERVAL_MS } from "./notificationStore";
import { NotificationsSheet } from "./NotificationsSheet";

/** Opens the user's notifications, shows how many are unread, and keeps them up to date. */
export function NotificationBell() {
  const { isAuth, userInfo } = useApp();
  // The hooks that need a scope live in Bell, which lets this return come early without breaking
  // the order of hooks.
  if (!isAuth || !userInfo) return null;
  const scope = getNotificationScope(userInfo);
  // The key remounts Bell when the scope changes. Without it, useState would keep the previous
  // user's store, since its initializer runs only on mount.
  return <Bell key={scope} scope={scope} />;
}

function Bell({ scope }: { scope: string }) {
  const [store] = useState(() => getNotificationStore(scope));
  // snapshot must return the same object until something changes, or React would render again
  // without end. Both methods are passed detached, so they can't depend on "this".
  const notifications = useSyncExternalStore(store.subscribe, store.snapshot);
  const [isOpen, setOpen] = useState(false);
  // Whatever start() returns is the effect's cleanup, which React runs on unmount or before
  // starting another store.
  useEffect(() => store.start(), [store]);

  // The sheet opens at once with the items already held; neither call is awaited, and results
  // arrive through the subscription.
  const open = () => {
    setOpen(true);
    void store.updateLastSyncText();
    void store.fetchServerNotifications(false, OPEN_LIST_SYNC_INTERVAL_MS);
  };
  const unread = countUnread(notifications.items);
  const { colors } = useSVTheme();
  // Counts up to 99 are shown as they are, and 100 becomes "99+". At 0 the badge is left out.
  return (
    <View>
      <SVIconButton
        icon="notifications-outline"
        label="الإشعارات"
        onPress={open}
        style={[styles.bell, { borderColor: colors.line, backgroundColor: colors.surface }]}
      />
      {unread > 0 ? (
        <View style={[styles.badge, { borderColor: colors.canvas }]}>
          <SVText type="meta" ltr maxFontSizeMultiplier={1.2} style={styles.count}>
            {unread > 99 ? "99+" : unread}
          </SVText>
        </View>
      ) : null}
      <NotificationsSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        notifications={notifications}
        unread={unread}
        store={store}
      />
    </View>
  );
}

/**
 * The badge overlaps the button's corner, so it ignores touches and lets them reach the bell. Its
 * border has the canvas colour, which makes it look cut out of the button.
 */
const styles = StyleSheet.create({
  bell: { borderWidth: 1 },
  badge: {
    position: "absolute",
    top: -6,
    right: -6,
    minWidth: 20,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 4,
    borderWidth: 2,
    borderRadius: SV_RADIUS.pill,
    backgroundColor: "#EF4444",
    pointerEvents: "none",
  },
  count: { color: ON_FILL, lineHeight: 14, fontWeight: "900" },
});
