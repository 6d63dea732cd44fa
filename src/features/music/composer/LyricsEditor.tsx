/*
 * Shows the lyrics field with a button for the assistant above it and a character count below. The
 * text belongs to the caller: each edit goes out through `onChange` and returns as `lyrics`. Text
 * over the limit is shown in full with a warning, not cut.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVText, SVTextField } from "../../../ui";
import { lyricsMaxLength, type MusicFormLimits } from "../form/formLimits";

interface LyricsEditorProps {
  lyrics: string;
  limits: MusicFormLimits;
  onChange: (lyrics: string) => void;
  onFieldFocus: () => void;
  assistantTitle: string;
  onAssistant: () => void;
}

export function LyricsEditor({
  lyrics,
  limits,
  onChange,
  onFieldFocus,
  assistantTitle,
  onAssistant,
}: LyricsEditorProps) {
  const { lyricsChars } = limits;
  // Exactly at the limit is still allowed: with a limit of 5000, the warning starts at 5001.
  // `length` counts UTF-16 units, so many emoji count as two or more.
  const isTooLong = lyrics.length > lyricsChars;
  return (
    <View style={styles.lyrics}>
      <View style={styles.heading}>
        <SVText type="section" role="heading" style={styles.fill}>
          الكلمات
        </SVText>
        <SVButton title={assistantTitle} icon="sparkles" tone="primary" compact onPress={onAssistant} />
      </View>
      <SVTextField
        aria-label="محرر كلمات الأغنية"
        placeholder="اكتب الكلمات هنا..."
        value={lyrics}
        onChangeText={onChange}
        onFocus={onFieldFocus}
        maxLength={lyricsMaxLength(lyrics, limits)}
        multiline
        inputStyle={styles.words}
      />
      <SVText type="label" color={isTooLong ? "danger" : "textMuted"} align="left" ltr>
        {`${lyrics.length} / ${lyricsChars}`}
      </SVText>
      {isTooLong ? (
        <SVText color="danger" role="alert">
          {`احتُفظ بنتيجة المراجعة كاملة. اختصر النص إلى ${lyricsChars} حرفًا قبل التوليد.`}
        </SVText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  lyrics: { gap: SV_SPACE[2] },
  heading: { ...row, gap: SV_SPACE[2] },
  fill: { flex: 1 },
  words: { height: 156, lineHeight: 24 },
});
