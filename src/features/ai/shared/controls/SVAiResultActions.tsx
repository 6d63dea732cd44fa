/*
 * Lays out the row of buttons below a result. The parent decides which buttons exist by giving
 * their handlers, and reports the running work through `saving` and `checking`; nothing is stored
 * here. Further buttons can follow as children in the same style.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, type SVButtonProps } from "../../../../ui";

interface SVAiResultActionsProps {
  /** A button is only shown if its handler is given. */
  onSave?: () => void;
  onShare?: () => void;
  onRefresh?: () => void;
  onClose?: () => void;
  saving?: boolean;
  checking?: boolean;
  saveLabel?: string;
  /** Further buttons: `SVAiResultActionButton`. */
  children?: ReactNode;
}

/**
 * While `saving` is set, the save button shows that it is loading and sharing is disabled.
 * `checking` affects only the refresh button.
 */
export function SVAiResultActions({
  onSave,
  onShare,
  onRefresh,
  onClose,
  saving = false,
  checking = false,
  saveLabel = "حفظ",
  children,
}: SVAiResultActionsProps) {
  return (
    <View style={styles.actions}>
      {onSave ? (
        <SVAiResultActionButton title={saveLabel} icon="download-outline" loading={saving} onPress={onSave} />
      ) : null}
      {onShare ? (
        <SVAiResultActionButton title="مشاركة" icon="share-outline" disabled={saving} onPress={onShare} />
      ) : null}
      {onRefresh ? (
        <SVAiResultActionButton
          title="تحديث"
          icon="refresh"
          variant="ghost"
          loading={checking}
          onPress={onRefresh}
        />
      ) : null}
      {onClose ? (
        <SVAiResultActionButton title="إغلاق" icon="close" variant="ghost" mustHaveSeen onPress={onClose} />
      ) : null}
      {children}
    </View>
  );
}

/**
 * The order of the props matters: a caller can replace `hitSlop`, but not `compact`, which comes
 * after the spread. The caller's style comes last and so wins over the button's own.
 */
export function SVAiResultActionButton({ variant = "secondary", style, ...props }: SVButtonProps) {
  return <SVButton hitSlop={4} {...props} variant={variant} compact style={[styles.button, style]} />;
}

/**
 * With 4 added above and below by `hitSlop`, a button 36 high reacts to touches over a height of
 * 44.
 */
const styles = StyleSheet.create({
  actions: { ...row, flexWrap: "wrap", gap: SV_SPACE[2] },
  button: { minHeight: 36 },
});
