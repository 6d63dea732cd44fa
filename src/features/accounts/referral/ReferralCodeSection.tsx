import { StyleSheet } from "react-native";
import { shareText } from "../../../platform/share";
import { getSVTheme, SV_SPACE, SVButton, SVCopyValue, SVSpinner, SVSurface, SVText } from "../../../ui";
import { useReferralCode } from "./useReferralCode";

interface ReferralCodeSectionProps {
  isDarkMode: boolean;
  /** The account's scope. */
  accountKey: string;
}

/** The account's own referral code, to copy or to share. */
export function ReferralCodeSection({ isDarkMode, accountKey }: ReferralCodeSectionProps) {
  const { code, error, loading, retry } = useReferralCode(accountKey);
  const share = () =>
    shareText(`انضم إلى سارفو واستخدم رمز إحالتي ${code} عند التسجيل.`).catch(() => undefined);

  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <SVText isDarkMode={isDarkMode} type="section">
        دعوة الأصدقاء
      </SVText>
      {code ? (
        <>
          <SVCopyValue isDarkMode={isDarkMode} prominent label="رمز الإحالة" value={code} />
          <SVButton
            isDarkMode={isDarkMode}
            variant="secondary"
            compact
            icon="share-social-outline"
            title="مشاركة الرمز"
            onPress={share}
          />
        </>
      ) : loading ? (
        <SVSpinner color={getSVTheme(isDarkMode).colors.primary} label="تحميل رمز الإحالة" />
      ) : (
        <>
          <SVText isDarkMode={isDarkMode} color="textMuted" aria-live="polite">
            {error || "رمز الإحالة غير متاح حاليًا"}
          </SVText>
          <SVButton isDarkMode={isDarkMode} variant="ghost" compact title="إعادة المحاولة" onPress={retry} />
        </>
      )}
    </SVSurface>
  );
}

const styles = StyleSheet.create({ card: { padding: SV_SPACE[4], gap: SV_SPACE[3] } });
