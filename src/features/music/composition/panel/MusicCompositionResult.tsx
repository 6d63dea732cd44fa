/*
 * Shows a composition result as a card with its summary, a few warnings, details that can be
 * unfolded, and buttons to apply or save it. The card changes nothing itself: both buttons call
 * the parent, which also says whether the form's description has changed since. Only the folded
 * state is kept here.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { text } from "../../../../lib/text";
import { asList } from "../../../../lib/values";
import {
  makeStyles,
  row,
  SVButton,
  SVCopyValue,
  SVIcon,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../../ui";
import type { CompositionSnapshot } from "../compositionRecipe";

interface MusicCompositionResultProps {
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
  result,
  isOfEarlier,
  onApply,
  onSave,
  busy,
}: MusicCompositionResultProps) {
  // The details start folded, so the style texts aren't rendered until the user asks for them.
  const [isOpen, setOpen] = useState(false);
  const styles = useStyles();
  const { colors } = useSVTheme();
  const summary = text(result.summaryAr);
  // Empty entries go before the cut, so they don't use up a place: "", "a", "b", "c" gives "a" and
  // "b".
  const warnings = asList(result.warnings).map(text).filter(Boolean).slice(0, MAX_WARNINGS);
  // The summary is optional, so mustHaveSeen falls back to the style text. Saving has no such
  // condition. Both buttons are off while busy, but the details can still be unfolded.
  return (
    <SVSurface bordered style={styles.card}>
      {isOfEarlier ? (
        <SVText type="section" role="heading">
          نمط الوصف السابق
        </SVText>
      ) : null}
      {summary ? <SVText selectable>{summary}</SVText> : null}
      {warnings.map((warning) => (
        <SVText key={warning} type="label" color="textMuted">
          {warning}
        </SVText>
      ))}
      <SVPressable aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.toggle}>
        <SVText color="primary" style={styles.toggleTitle}>
          تفاصيل النمط
        </SVText>
        <SVIcon name={isOpen ? "chevron-up" : "chevron-down"} size={18} color={colors.primary} />
      </SVPressable>
      {isOpen ? (
        <>
          <StyleText label="الأنماط" value={result.style} />
          <StyleText label="الاستبعادات" value={result.negativeTags} />
        </>
      ) : null}
      <View style={styles.buttons}>
        <SVButton
          title="تطبيق"
          mustHaveSeen={summary || result.style}
          disabled={busy}
          onPress={onApply}
          style={styles.button}
        />
        <SVButton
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
  label: string;
  value: string;
}

/**
 * An empty value gives no label and no copy button, as when a style excludes nothing. The text is
 * set from left to right, against the direction of the Arabic labels.
 */
function StyleText({ label, value }: StyleTextProps) {
  // The hook comes before the early return because React needs the same hooks on each render.
  const styles = useStyles();
  if (!value) return null;
  return (
    <View>
      <View style={styles.head}>
        <SVText type="label" color="textSecondary">
          {label}
        </SVText>
        <SVCopyValue value={value} label={label} compact iconOnly />
      </View>
      <ScrollView nestedScrollEnabled style={styles.value}>
        <SVText ltr align="left" selectable>
          {value}
        </SVText>
      </ScrollView>
    </View>
  );
}

/**
 * A long style text scrolls within 110 points instead of pushing the buttons down, and the two
 * buttons share the width equally.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: { gap: space[3], padding: space[4] },
    toggle: { ...row, minHeight: 44 },
    toggleTitle: { flex: 1, fontWeight: "800" },
    head: { ...row, justifyContent: "space-between" },
    buttons: { ...row, gap: space[2] },
    button: { flex: 1 },
    value: {
      maxHeight: 110,
      paddingHorizontal: space[3],
      paddingVertical: space[2],
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceSubtle,
    },
  }),
);
