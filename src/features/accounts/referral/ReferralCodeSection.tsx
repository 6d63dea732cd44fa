/*
 * Shows the account's referral code with controls to copy and share it, a spinner while it loads,
 * or a message with a retry button. The state comes from useReferralCode, and a retry goes back
 * through that hook.
 */
import { StyleSheet } from "react-native";
import { shareText } from "../../../platform/share";
import { SV_SPACE, SVButton, SVCopyValue, SVSpinner, SVSurface, SVText, useSVTheme } from "../../../ui";
import { useReferralCode } from "./useReferralCode";

interface ReferralCodeSectionProps {
  /** The account's scope. */
  accountKey: string;
}

/** The account's own referral code, to copy or to share. */
export function ReferralCodeSection({ accountKey }: ReferralCodeSectionProps) {
  const { colors } = useSVTheme();
  // A code is shown even while loading is true, so one that is already in memory appears without a
  // spinner. The error or the general text appears only when there is neither a code nor a load
  // under way.
  const { code, error, loading, retry } = useReferralCode(accountKey);
  // A rejected share is dropped without a message.
  const share = () =>
    shareText(`انضم إلى سارفو واستخدم رمز إحالتي ${code} عند التسجيل.`).catch(() => undefined);

  return (
    <SVSurface bordered style={styles.card}>
      <SVText type="section">دعوة الأصدقاء</SVText>
      {code ? (
        <>
          <SVCopyValue prominent label="رمز الإحالة" value={code} />
          <SVButton
            variant="secondary"
            compact
            icon="share-social-outline"
            title="مشاركة الرمز"
            onPress={share}
          />
        </>
      ) : loading ? (
        <SVSpinner color={colors.primary} label="تحميل رمز الإحالة" />
      ) : (
        <>
          <SVText color="textMuted" aria-live="polite">
            {error || "رمز الإحالة غير متاح حاليًا"}
          </SVText>
          <SVButton variant="ghost" compact title="إعادة المحاولة" onPress={retry} />
        </>
      )}
    </SVSurface>
  );
}

const styles = StyleSheet.create({ card: { padding: SV_SPACE[4], gap: SV_SPACE[3] } });
