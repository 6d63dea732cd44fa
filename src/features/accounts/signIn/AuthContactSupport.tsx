/*
 * Draws a link that calls contactSupport when pressed. compact changes only the look: a small pill
 * with the title alone, instead of a centred card with a larger icon and a subtitle. The theme
 * supplies the colours in both forms.
 */
import { StyleSheet, View } from "react-native";
import { contactSupport } from "../../../frame/contactSupport";
import { buildSettings } from "../../../platform/buildSettings";
import { Text } from "../../../platform/Text";
import { row, rtlText, SV_RADIUS, SV_SPACE, SV_TYPE, SVIcon, SVPressable, useSVTheme } from "../../../ui";

/**
 * Read once from the build settings when this module loads, so it stays the same while the app
 * runs.
 */
export const AUTH_SUPPORT_WHATSAPP_NUMBER = buildSettings.supportNumber;

interface AuthContactSupportProps {
  disabled?: boolean;
  compact?: boolean;
}

/** Opens the support chat, the only way to reach support without signing in. */
export function AuthContactSupport({ disabled = false, compact = false }: AuthContactSupportProps) {
  const { colors } = useSVTheme();
  // The aria-label names WhatsApp in both forms, because the compact one drops the subtitle that
  // says it in words.
  return (
    <SVPressable
      role="link"
      aria-label="تواصل معنا عبر واتساب"
      accessibilityHint="يفتح محادثة الدعم في واتساب فقط عند الضغط"
      disabled={disabled}
      onPress={contactSupport}
      style={[
        compact ? styles.compact : styles.card,
        { backgroundColor: colors.surface, borderColor: colors.line },
      ]}
    >
      <SVIcon name="logo-whatsapp" size={compact ? 17 : 24} color={colors.success} />
      <View>
        <Text style={[styles.title, { color: colors.text }]}>تواصل معنا</Text>
        {!compact && <Text style={[styles.subtitle, { color: colors.textMuted }]}>الدعم عبر واتساب</Text>}
      </View>
    </SVPressable>
  );
}

/**
 * Both forms set a minimum height and no fixed one, so they can grow with a larger system font
 * instead of cutting the text off.
 */
const styles = StyleSheet.create({
  compact: {
    ...row,
    alignSelf: "flex-end",
    gap: SV_SPACE[2],
    minHeight: 44,
    paddingHorizontal: SV_SPACE[3],
    borderRadius: SV_RADIUS.pill,
    borderWidth: 1,
  },
  card: {
    ...row,
    alignSelf: "center",
    gap: SV_SPACE[3],
    minHeight: 58,
    paddingHorizontal: SV_SPACE[5],
    borderRadius: SV_RADIUS.lg,
    borderWidth: 1,
  },
  title: { ...SV_TYPE.body, ...rtlText, fontWeight: "800" },
  subtitle: { ...SV_TYPE.meta, ...rtlText },
});
