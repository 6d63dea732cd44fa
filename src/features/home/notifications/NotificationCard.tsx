/*
 * Draws one notification: icon, title, and where present a body, a reference to copy and a
 * picture, then the date. Pressing an unread card reports its identity key through onRead. The
 * card keeps no read state of its own; it changes its look when the parent passes an updated item.
 */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { writeClipboard } from "../../../platform/clipboard";
import { makeStyles, row, SVIcon, SVPressable, SVText, useDarkMode, useSVTheme } from "../../../ui";
import { identityKey, type NotificationItem } from "./notificationItem";
import { notificationLook } from "./notificationLook";
import { NotificationMediaImage } from "./NotificationMediaImage";
import { formatDate } from "./notificationTimes";

interface NotificationCardProps {
  /**
   * A change must arrive as a new object: memo compares props by reference, so an item altered in
   * place would not be drawn again.
   */
  item: NotificationItem;
  /** Called with the entry's identity key. */
  onRead: (key: string) => void;
}

/**
 * memo spares unchanged cards when the list renders again. It works only while onRead keeps its
 * identity; the sheet passes the store's method directly, whereas an inline arrow function would
 * be new each time and defeat it. A theme change still gets through, as hooks are not held back by
 * memo.
 */
export const NotificationCard = memo(function NotificationCard({ item, onRead }: NotificationCardProps) {
  // Taken out as a constant so that the check below also narrows its type inside the copy handler.
  const { publicReference, read } = item;
  const styles = useStyles();
  const { colors } = useSVTheme();
  // The icon and its colours depend on the type of notification and on the mode, so they can't be
  // part of the shared styles.
  const look = notificationLook(item.type, useDarkMode());
  // An unread card is a button. Once read, it has no press handler and becomes a plain group, so
  // it isn't announced as something to press. The copy button is a pressable of its own inside the
  // card and works in both states; a failed copy is ignored. The identity key passed to onRead
  // also names the picture if it has no media key.
  return (
    <SVPressable
      role={read ? "group" : "button"}
      onPress={read ? undefined : () => onRead(identityKey(item))}
      style={[styles.card, !read && styles.unread]}
    >
      <View style={[styles.icon, { backgroundColor: look.background }]}>
        <SVIcon name={look.icon} size={20} color={look.color} />
      </View>
      <View style={styles.texts}>
        <View style={styles.titleRow}>
          {read ? null : <View style={styles.dot} />}
          <SVText numberOfLines={2} style={styles.title}>
            {item.title}
          </SVText>
        </View>
        {item.body ? (
          <SVText color="textMuted" style={styles.body}>
            {item.body}
          </SVText>
        ) : null}
        {publicReference ? (
          <SVPressable
            hitSlop={6}
            onPress={() => void writeClipboard(publicReference).catch(() => undefined)}
            style={styles.copy}
          >
            <SVIcon name="copy-outline" size={14} color={colors.primary} />
            <SVText type="label" color="primary">
              نسخ المرجع {bidiLtr(publicReference)}
            </SVText>
          </SVPressable>
        ) : null}
        {item.imageUrl ? (
          <NotificationMediaImage
            imageUrl={item.imageUrl}
            mediaKey={item.mediaKey}
            notificationId={identityKey(item)}
          />
        ) : null}
        <View style={styles.dateRow}>
          <SVIcon name="time-outline" size={12} color={colors.textMuted} />
          <SVText type="meta" color="textMuted">
            {formatDate(item.date)}
          </SVText>
        </View>
      </View>
    </SVPressable>
  );
});

/**
 * The unread style comes after the card style in the array, so it replaces only the border and
 * background colours and leaves the layout alone. Dark mode uses a translucent blue that lets the
 * canvas through, light mode solid pale tones.
 */
const useStyles = makeStyles(({ colors, mode, radius, space }) =>
  StyleSheet.create({
    card: {
      ...row,
      alignItems: "flex-start",
      gap: space[3],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    unread:
      mode === "dark"
        ? { borderColor: "rgba(59,130,246,0.36)", backgroundColor: "rgba(59,130,246,0.12)" }
        : { borderColor: "#BFDBFE", backgroundColor: "#EFF6FF" },
    icon: { width: 38, height: 38, alignItems: "center", justifyContent: "center", borderRadius: radius.sm },
    texts: { flex: 1, gap: space[1] },
    titleRow: { ...row, gap: space[2] },
    dot: { width: 7, height: 7, borderRadius: 4, backgroundColor: colors.primary },
    title: { flex: 1, fontWeight: "900" },
    body: { fontSize: 12, lineHeight: 19 },
    copy: {
      ...row,
      alignSelf: "flex-end",
      gap: space[1],
      minHeight: 32,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.xs,
    },
    dateRow: { ...row, gap: space[1] },
  }),
);
