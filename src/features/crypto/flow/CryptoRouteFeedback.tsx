import { StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { getSVTheme, row, SVPage, SVSpinner, SVSurface, SVText, themedStyles } from "../../../ui";
import { CryptoHeader } from "../parts/CryptoHeader";
import type { CryptoFlowEntry } from "./cryptoFlow";
import { CRYPTO_ROUTES } from "./routes";

interface CryptoRouteFeedbackProps {
  entry: CryptoFlowEntry;
  onCancel: () => void;
}

/** A loading card that reacts to a press at once, while the screen that it opens is being built. */
export function CryptoRouteFeedback({ entry, onCancel }: CryptoRouteFeedbackProps) {
  const { isDarkMode } = useApp();
  const styles = stylesOf(isDarkMode);
  const { title, subtitle } = CRYPTO_ROUTES[entry.name];
  return (
    <SVPage isDarkMode={isDarkMode} safeTop={false}>
      <CryptoHeader title={title} subtitle={subtitle} onBack={onCancel} />
      <View style={styles.content}>
        <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
          <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
          <View style={styles.texts}>
            <SVText isDarkMode={isDarkMode} type="section">
              جاري التحميل…
            </SVText>
            <SVText isDarkMode={isDarkMode} color="textMuted">
              {subtitle}
            </SVText>
          </View>
        </SVSurface>
        <View style={styles.placeholder} />
        <View style={[styles.placeholder, styles.fainter]} />
      </View>
    </SVPage>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    content: { gap: space[3], paddingHorizontal: space.page, paddingTop: space[3] },
    card: { ...row, gap: space[3], padding: space[4] },
    texts: { flex: 1 },
    placeholder: { height: 112, borderRadius: radius.lg, backgroundColor: colors.surface },
    fainter: { height: 72, opacity: 0.5 },
  }),
);
