/*
 * Shows a message in a live region, either as a coloured card or as a plain line, with an optional
 * title, spinner, retry button and further content. The tone sets the colours, the default icon
 * and the look of the retry button. Nothing here hides the notice after a while: it stays for as
 * long as the caller renders it.
 */
import type { ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { useSVTheme } from "./darkMode";
import { row } from "./rtl";
import { SVButton } from "./SVButton";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVLiveRegion } from "./SVLiveRegion";
import { SVSpinner } from "./SVSpinner";
import { SVText } from "./SVText";
import { SV_RADIUS, SV_SPACE } from "./theme";
import { toneColors } from "./tones";

export type SVNoticeTone = "info" | "success" | "warning" | "danger";

export interface SVNoticeProps {
  text: string;
  /**
   * With a title, the text below it takes the secondary colour. An empty title counts as none.
   */
  title?: string;
  tone?: SVNoticeTone;
  /**
   * Replaces the tone's own icon, but isn't shown while `isBusy` is true.
   */
  icon?: SVIconName;
  /** Shows a spinner instead of the icon. */
  isBusy?: boolean;
  /** One line of text without the card around it. */
  plain?: boolean;
  /** Shows a button that tries again. */
  onRetry?: () => void;
  /** Under the text, usually a compact `SVButton`. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/**
 * The `Record` type makes a new tone without an icon a type error.
 */
const ICONS: Record<SVNoticeTone, SVIconName> = {
  info: "information-circle",
  success: "checkmark-circle",
  warning: "warning",
  danger: "alert-circle",
};

/**
 * The default of `icon` reads `tone`, and defaults are evaluated in order, so `tone` must stay
 * before it. With "danger" and no icon, the result is "alert-circle".
 */
export function SVNotice({
  text,
  title,
  tone = "info",
  icon = ICONS[tone],
  isBusy = false,
  plain = false,
  onRetry,
  children,
  style,
  testID,
}: SVNoticeProps) {
  const { strong, soft } = toneColors(tone, useSVTheme().colors);
  // `plain` drops only the card's styles: a retry button or children would still appear.
  return (
    <SVLiveRegion
      style={[styles.notice, !plain && [styles.card, { backgroundColor: soft }], style]}
      testID={testID}
    >
      {isBusy ? (
        <SVSpinner size="small" color={strong} />
      ) : (
        <SVIcon name={icon} size={plain ? 17 : 20} color={strong} />
      )}
      <View style={styles.texts}>
        {title ? <SVText style={styles.title}>{title}</SVText> : null}
        <SVText color={title ? "textSecondary" : "text"}>{text}</SVText>
        {onRetry || children ? (
          <View style={styles.actions}>
            {onRetry ? <SVButton title="إعادة المحاولة" tone={tone} compact onPress={onRetry} /> : null}
            {children}
          </View>
        ) : null}
      </View>
    </SVLiveRegion>
  );
}

/**
 * `card` is applied after `notice`, so its wider gap wins.
 */
const styles = StyleSheet.create({
  notice: { ...row, alignItems: "flex-start", gap: SV_SPACE[2] },
  card: { padding: SV_SPACE[3], gap: SV_SPACE[3], borderRadius: SV_RADIUS.md },
  texts: { flex: 1, gap: SV_SPACE[1] },
  title: { fontWeight: "900" },
  actions: { ...row, flexWrap: "wrap", gap: SV_SPACE[2], marginTop: SV_SPACE[1] },
});
