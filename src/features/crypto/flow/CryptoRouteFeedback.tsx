/*
 * Fills the page between a press and the opening of the next wallet screen. Its texts come from
 * CRYPTO_ROUTES under the name of the pending entry, so the header shows the new title before that
 * screen has rendered. CryptoFlow mounts it while pending is set and removes it once the stack has
 * changed or the move is cancelled.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVPage, SVSpinner, SVSurface, SVText, useSVTheme } from "../../../ui";
import { CryptoHeader } from "../parts/CryptoHeader";
import type { CryptoFlowEntry } from "./cryptoFlow";
import { CRYPTO_ROUTES } from "./routes";

interface CryptoRouteFeedbackProps {
  entry: CryptoFlowEntry;
  /**
   * Called by the header's back button. It drops the pending move, and the top screen of the
   * unchanged stack is drawn again.
   */
  onCancel: () => void;
}

/** A loading card that reacts to a press at once, while the screen that it opens is being built. */
export function CryptoRouteFeedback({ entry, onCancel }: CryptoRouteFeedbackProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  // Only the name is read here; the entry's params are left for the screen itself.
  const { title, subtitle } = CRYPTO_ROUTES[entry.name];
  return (
    <SVPage safeTop={false}>
      <CryptoHeader title={title} subtitle={subtitle} onBack={onCancel} />
      <View style={styles.content}>
        <SVSurface bordered style={styles.card}>
          <SVSpinner size="small" color={colors.primary} />
          <View style={styles.texts}>
            <SVText type="section">جاري التحميل…</SVText>
            <SVText color="textMuted">{subtitle}</SVText>
          </View>
        </SVSurface>
        <View style={styles.placeholder} />
        <View style={[styles.placeholder, styles.fainter]} />
      </View>
    </SVPage>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    content: { gap: space[3], paddingHorizontal: space.page, paddingTop: space[3] },
    card: { ...row, gap: space[3], padding: space[4] },
    texts: { flex: 1 },
    placeholder: { height: 112, borderRadius: radius.lg, backgroundColor: colors.surface },
    fainter: { height: 72, opacity: 0.5 },
  }),
);
