/*
 * Shows the notifications in a modal sheet with a refresh button, a "mark all as read" button and
 * the list or an empty state. It keeps no state itself: items, sync flag and last sync text come
 * in as props, and presses call the store. The store's changes then come back through the parent's
 * subscription.
 */
import { FlatList, StyleSheet } from "react-native";
import {
  makeStyles,
  row,
  SVButton,
  SVEmptyState,
  SVIcon,
  SVIconButton,
  SVPressable,
  SVSafeModal,
  SVSheetHead,
  SVSpinner,
  SVText,
  useSVTheme,
} from "../../../ui";
import { NotificationCard } from "./NotificationCard";
import { identityKey } from "./notificationItem";
import type { NotificationsState, NotificationStore } from "./notificationStore";

interface NotificationsSheetProps {
  visible: boolean;
  onClose: () => void;
  notifications: NotificationsState;
  /**
   * Counted by the parent for its badge and passed on, so the two numbers can't differ.
   */
  unread: number;
  store: NotificationStore;
}

export function NotificationsSheet(props: NotificationsSheetProps) {
  const { visible, onClose, notifications, unread, store } = props;
  // lastSync is a text for display, and its being empty is also what tells a failed load from an
  // empty inbox.
  const { items, isSyncing, lastSync } = notifications;
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Used by the refresh button and by the retry button. It passes true where opening the sheet
  // passes false and a minimum interval.
  const refresh = () => void store.fetchServerNotifications(true);
  // An empty list may not have been loaded yet, so it isn't called read.
  const allRead = items.length > 0 ? "كل الإشعارات مقروءة" : undefined;
  // The subtitle prefers the unread count, then the last sync, then the "all read" text. The body
  // shows the list if there are items or a sync is running, so a first load shows an empty list
  // with the spinner in the head and no error yet. With no items and no sync running, an empty
  // lastSync leads to the offline message with its retry button, and any other value to "no
  // notifications". Old items stay visible when a later refresh fails.
  return (
    <SVSafeModal
      label="الإشعارات"
      visible={visible}
      onRequestClose={onClose}
      contentStyle={styles.sheet}
      testID="notifications"
    >
      <SVSheetHead
        centered
        title="الإشعارات"
        subtitle={unread > 0 ? `${unread} إشعار غير مقروء` : lastSync || allRead}
        onClose={onClose}
      >
        {isSyncing ? (
          <SVSpinner label="جاري التحديث" size="small" color={colors.primary} />
        ) : (
          <SVIconButton icon="refresh" label="تحديث الإشعارات" onPress={refresh} />
        )}
      </SVSheetHead>
      {unread > 0 ? (
        <SVPressable hitSlop={6} onPress={() => void store.markAllAsRead()} style={styles.markAll}>
          <SVIcon name="checkmark-done-outline" size={17} color={colors.primary} />
          <SVText type="label" color="primary">
            تحديد الكل كمقروء
          </SVText>
        </SVPressable>
      ) : null}
      {items.length || isSyncing ? (
        <FlatList
          data={items}
          keyExtractor={identityKey}
          renderItem={({ item }) => <NotificationCard item={item} onRead={store.markAsRead} />}
          initialNumToRender={8}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={styles.list}
          style={styles.fill}
        />
      ) : !lastSync ? (
        <SVEmptyState
          icon="cloud-offline-outline"
          title="تعذر تحميل الإشعارات"
          description="تحقق من الاتصال ثم حاول مرة أخرى."
          style={styles.empty}
        >
          <SVButton title="إعادة المحاولة" onPress={refresh} />
        </SVEmptyState>
      ) : (
        <SVEmptyState
          icon="notifications-off-outline"
          title="لا توجد إشعارات"
          description="ستظهر هنا تنبيهات الإدارة والرصيد والعمليات المهمة."
          style={styles.empty}
        />
      )}
    </SVSafeModal>
  );
}

/**
 * The sheet has a fixed height of 82%, and the list and the empty states fill what the head leaves
 * through flex: 1. Without a bounded height the list couldn't scroll inside the sheet.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    sheet: { height: "82%", backgroundColor: colors.canvas },
    markAll: {
      ...row,
      alignSelf: "center",
      gap: space[2],
      minHeight: 34,
      marginBottom: space[2],
      paddingHorizontal: space[4],
      borderRadius: radius.pill,
      backgroundColor: colors.primarySoft,
    },
    fill: { flex: 1 },
    list: { gap: space[2], paddingHorizontal: space.page, paddingTop: space[1], paddingBottom: space[8] },
    empty: { flex: 1, justifyContent: "center" },
  }),
);
