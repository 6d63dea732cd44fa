/*
 * Draws an icon above a prompt for a phone number, or above a warning that the number isn't
 * supported. The icon is also a hidden switch that works by holding: it only calls onToggle, and
 * the parent keeps the lock and sends back the feedback for the badge.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "../../../platform/Text";
import { makeStyles, ON_FILL, SVIcon, SVPressable, SVText, useSVTheme } from "../../../ui";

/**
 * Milliseconds of holding before onToggle is called. A shorter press does nothing, because the
 * icon has no onPress.
 */
const HOLD_MS = 750;

interface ExecutionLockSpotProps {
  /** No operator's number begins with the digits that are entered. */
  isUnsupported: boolean;
  /**
   * The badge has the same tick for both states, red for locked and green for unlocked. It stays
   * until the parent sets this back to an empty string, as nothing here clears it.
   */
  feedback: "locked" | "unlocked" | "";
  onToggle: () => void;
}

/** Shown until there are packages. A long press on its icon locks or unlocks the execution of telecom orders. */
export function ExecutionLockSpot({ isUnsupported, feedback, onToggle }: ExecutionLockSpotProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <View style={styles.state}>
      <SVPressable
        aria-label="تبديل قفل تنفيذ الاتصالات"
        accessibilityHint="اضغط مطولًا لتبديل حالة التنفيذ"
        delayLongPress={HOLD_MS}
        onLongPress={onToggle}
        style={styles.icon}
      >
        <SVIcon
          name={isUnsupported ? "alert-circle-outline" : "layers-outline"}
          size={30}
          color={isUnsupported ? colors.warning : colors.primary}
        />
        {feedback ? (
          <View
            style={[
              styles.badge,
              { backgroundColor: feedback === "locked" ? colors.danger : colors.success },
            ]}
          >
            <Text style={styles.check}>✓</Text>
          </View>
        ) : null}
      </SVPressable>
      <SVText type="section" align="center">
        {isUnsupported ? "رقم غير مدعوم" : "أدخل رقم الهاتف"}
      </SVText>
    </View>
  );
}

/**
 * The badge is positioned absolutely over the icon's corner, so its coming and going doesn't move
 * the icon or the text.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    state: { alignItems: "center", gap: space[3], paddingVertical: space[10] },
    icon: {
      width: 72,
      height: 72,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.xl,
      backgroundColor: colors.primarySoft,
    },
    badge: {
      position: "absolute",
      top: -6,
      right: -6,
      width: 24,
      height: 24,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.pill,
    },
    check: { color: ON_FILL, fontSize: 14, fontWeight: "900" },
  }),
);
