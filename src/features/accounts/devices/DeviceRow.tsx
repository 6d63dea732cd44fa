/*
 * Renders one device of the account with its status, when it was last seen and the actions that
 * its status permits. The row decides which buttons appear, but holds no state and sends nothing
 * itself: presses go to the parent's callbacks. The parent reports progress back through two
 * flags, one for this row's spinner and one that disables the buttons.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import {
  makeStyles,
  nameText,
  ON_FILL,
  row,
  SVBadge,
  SVButton,
  SVIcon,
  SVSpinner,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { statusLabel, type AccountDevice } from "./accountDevice";

interface DeviceRowProps {
  device: AccountDevice;
  /** Its position in the list, which changes when another phone asks for approval. */
  position: number;
  /** An action on this device is running. */
  isBusy: boolean;
  /** An action on any device is running. */
  disabled: boolean;
  /**
   * Approve and reject are offered only while the status is "pending".
   */
  onApprove: () => void;
  onReject: () => void;
  /**
   * Offered only for an approved device other than the one in use. A device with any other status
   * gets no buttons.
   */
  onRevoke: () => void;
}

export function DeviceRow(props: DeviceRowProps) {
  const { device, position, isBusy, disabled, onApprove, onReject, onRevoke } = props;
  const { colors } = useSVTheme();
  const styles = useStyles();
  // Changes when the row moves or its status does. If a new device is listed above the first one,
  // "0 pending" becomes "1 pending", although the device itself is the same.
  const mustHaveSeen = `${position} ${device.status}`;
  // Spread first into each button, so the props written after it add to these. `disabled` follows
  // actions on any device, which keeps a second action from starting in another row.
  const button = { compact: true, mustHaveSeen, disabled, style: styles.action } as const;
  return (
    <SVSurface bordered style={styles.card}>
      <View style={styles.head}>
        <View style={[styles.icon, device.isCurrent && styles.currentIcon]}>
          <SVIcon
            name={device.isCurrent ? "phone-portrait" : "phone-portrait-outline"}
            size={20}
            color={device.isCurrent ? ON_FILL : colors.textMuted}
          />
        </View>
        <View style={styles.texts}>
          <View style={styles.name}>
            {device.isCurrent && <SVBadge tone="info" label="هذا الجهاز" />}
            <SVText numberOfLines={1} style={styles.deviceName}>
              {device.name || "جهاز غير مسمى"}
            </SVText>
          </View>
          <SVText type="label" color="textMuted">
            {`${statusLabel(device.status)} · آخر ظهور ${bidiLtr(device.seenAt)}`}
          </SVText>
        </View>
        {isBusy && <SVSpinner label="جاري التنفيذ" size="small" color={colors.primary} />}
      </View>
      {device.status === "pending" && (
        <View style={styles.actions}>
          <SVButton {...button} icon="checkmark-circle-outline" title="اعتماد" onPress={onApprove} />
          <SVButton
            {...button}
            variant="secondary"
            icon="close-circle-outline"
            title="رفض"
            onPress={onReject}
          />
        </View>
      )}
      {device.status === "approved" && !device.isCurrent && (
        <SVButton
          {...button}
          variant="secondary"
          icon="log-out-outline"
          title="تسجيل خروج وإلغاء الاعتماد"
          onPress={onRevoke}
        />
      )}
    </SVSurface>
  );
}

/**
 * `currentIcon` is applied after `icon`, so its background wins for the device in use.
 * `deviceName` may shrink, which lets a long name be cut to its one line instead of widening the
 * row.
 */
const useStyles = makeStyles(({ colors, space, radius, size }) =>
  StyleSheet.create({
    card: { padding: space[4], gap: space[3] },
    head: { ...row, gap: space[3] },
    icon: {
      width: size.iconControl,
      height: size.iconControl,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceInteractive,
    },
    currentIcon: { backgroundColor: colors.primary },
    texts: { flex: 1, gap: 2 },
    name: { ...row, flexWrap: "wrap", columnGap: space[2] },
    deviceName: { ...nameText, flexShrink: 1, fontWeight: "800" },
    actions: { ...row, gap: space[2] },
    action: { flexGrow: 1 },
  }),
);
