import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { text } from "../../../../lib/text";
import { asList } from "../../../../lib/values";
import {
  getSVTheme,
  row,
  SV_SPACE,
  SVButton,
  SVCopyValue,
  SVIcon,
  SVPressable,
  SVSurface,
  SVText,
  themedStyles,
} from "../../../../ui";
import type { CompositionSnapshot } from "../compositionRecipe";

interface MusicCompositionResultProps {
  isDarkMode: boolean;
  result: CompositionSnapshot;
  /** It was made of another description than the one in the form. */
  isOfEarlier: boolean;
  onApply: () => void;
  onSave: () => void;
  busy: boolean;
}

const MAX_WARNINGS = 2;

/** The style that the server made of a description. */
export function MusicCompositionResult({
  isDarkMode,
  result,
  isOfEarlier,
  onApply,
  onSave,
  busy,
}: MusicCompositionResultProps) {
  const [isOpen, setOpen] = useState(false);
  const { colors } = getSVTheme(isDarkMode);
  const summary = text(result.summaryAr);
  const warnings = asList(result.warnings).map(text).filter(Boolean).slice(0, MAX_WARNINGS);
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      {isOfEarlier ? (
        <SVText isDarkMode={isDarkMode} type="section" role="heading">
          نمط الوصف السابق
        </SVText>
      ) : null}
      {summary ? (
        <SVText isDarkMode={isDarkMode} selectable>
          {summary}
        </SVText>
      ) : null}
      {warnings.map((warning) => (
        <SVText key={warning} isDarkMode={isDarkMode} type="label" color="textMuted">
          {warning}
        </SVText>
      ))}
      <SVPressable aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.toggle}>
        <SVText isDarkMode={isDarkMode} color="primary" style={styles.toggleTitle}>
          تفاصيل النمط
        </SVText>
        <SVIcon name={isOpen ? "chevron-up" : "chevron-down"} size={18} color={colors.primary} />
      </SVPressable>
      {isOpen ? (
        <>
          <StyleText isDarkMode={isDarkMode} label="الأنماط" value={result.style} />
          <StyleText isDarkMode={isDarkMode} label="الاستبعادات" value={result.negativeTags} />
        </>
      ) : null}
      <View style={styles.buttons}>
        <SVButton
          isDarkMode={isDarkMode}
          title="تطبيق"
          answers={summary || result.style}
          disabled={busy}
          onPress={onApply}
          style={styles.button}
        />
        <SVButton
          isDarkMode={isDarkMode}
          title="حفظ باسم"
          variant="secondary"
          disabled={busy}
          onPress={onSave}
          style={styles.button}
        />
      </View>
    </SVSurface>
  );
}

interface StyleTextProps {
  isDarkMode: boolean;
  label: string;
  value: string;
}

function StyleText({ isDarkMode, label, value }: StyleTextProps) {
  if (!value) return null;
  return (
    <View>
      <View style={styles.head}>
        <SVText isDarkMode={isDarkMode} type="label" color="textSecondary">
          {label}
        </SVText>
        <SVCopyValue isDarkMode={isDarkMode} value={value} label={label} compact iconOnly />
      </View>
      <ScrollView nestedScrollEnabled style={stylesOf(isDarkMode).value}>
        <SVText isDarkMode={isDarkMode} ltr align="left" selectable>
          {value}
        </SVText>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[3], padding: SV_SPACE[4] },
  toggle: { ...row, minHeight: 44 },
  toggleTitle: { flex: 1, fontWeight: "800" },
  head: { ...row, justifyContent: "space-between" },
  buttons: { ...row, gap: SV_SPACE[2] },
  button: { flex: 1 },
});

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    value: {
      maxHeight: 110,
      paddingHorizontal: space[3],
      paddingVertical: space[2],
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceSubtle,
    },
  }),
);
