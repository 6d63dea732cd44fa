/*
 * Shows a small spinner and a line of text while the studio's tools are loading.
 */
import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVSpinner, SVText, useSVTheme } from "../../../ui";

/**
 * Serves as both the visible text and the accessible name, so the two can't differ.
 */
const LABEL = "جاري تحميل الأدوات";

export function MusicStudioCatalogLoading() {
  const { colors } = useSVTheme();
  return (
    <View role="progressbar" aria-label={LABEL} style={styles.loading}>
      <SVSpinner size="small" color={colors.primary} />
      <SVText type="body" color="textMuted" align="center">
        {LABEL}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({ loading: { alignItems: "center", gap: SV_SPACE[1] } });
