import { StyleSheet, View } from "react-native";
import { getSVTheme, SV_SPACE, SVSpinner, SVText } from "../../../ui";

const LABEL = "جاري تحميل الأدوات";

export function MusicStudioCatalogLoading({ isDarkMode }: { isDarkMode: boolean }) {
  return (
    <View role="progressbar" aria-label={LABEL} style={styles.loading}>
      <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
      <SVText isDarkMode={isDarkMode} type="body" color="textMuted" align="center">
        {LABEL}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({ loading: { alignItems: "center", gap: SV_SPACE[1] } });
