/*
 * Draws the script field with its character counter and the choice of voices. It holds no state of
 * its own: text and voice come from the studio and go back through its setters. The counter and
 * the field's limit use the same maximum from AI_VOICE_FEATURE.
 */
import { StyleSheet, View } from "react-native";
import {
  faded,
  makeStyles,
  row,
  SVIcon,
  SVPressable,
  SVSurface,
  SVText,
  SVTextField,
  useSVTheme,
} from "../../../ui";
import type { AiVoiceStudio } from "./useAiVoiceStudio";
import { AI_VOICE_FEATURE, AI_VOICE_VOICES } from "./voiceRules";

/** The script and the voice. */
export function ScriptCard({ studio }: { studio: AiVoiceStudio }) {
  // This alone locks the field and the voices. The studio's isUnderWay doesn't, so a new script
  // can be written while an earlier order is still running, as long as loading is false.
  const { loading } = studio;
  const styles = useStyles();
  const { colors } = useSVTheme();
  // The counter shows the studio's count, made by countVoiceChars like the number in the question
  // before payment.
  return (
    <SVSurface bordered style={styles.card}>
      <View style={styles.labels}>
        <SVText type="label" color="textSecondary">
          نص الإعلان
        </SVText>
        <SVText type="label" color="textMuted" ltr>
          {`${studio.chars}/${AI_VOICE_FEATURE.maxChars}`}
        </SVText>
      </View>
      <SVTextField
        aria-label="نص الإعلان"
        placeholder="اكتب نص الإعلان"
        multiline
        maxLength={AI_VOICE_FEATURE.maxChars}
        editable={!loading}
        value={studio.text}
        onChangeText={studio.setText}
        inputStyle={styles.script}
      />
      <SVText type="label" color="textSecondary">
        الصوت
      </SVText>
      <View role="radiogroup" aria-label="الصوت" style={styles.voices}>
        {AI_VOICE_VOICES.map(({ code, title }) => {
          // The code is what the studio stores and the order carries; the title is only for
          // display.
          const isChosen = code === studio.voiceCode;
          // Later styles win, so the chosen colours replace the plain ones.
          return (
            <SVPressable
              key={code}
              role="radio"
              aria-checked={isChosen}
              disabled={loading}
              onPress={() => studio.setVoiceCode(code)}
              style={[styles.voice, isChosen && styles.chosen, loading && faded]}
            >
              <SVIcon name="mic-outline" size={16} color={isChosen ? colors.primary : colors.textMuted} />
              <SVText type="label" color={isChosen ? "primary" : "text"}>
                {title}
              </SVText>
            </SVPressable>
          );
        })}
      </View>
    </SVSurface>
  );
}

/**
 * A voice has its border in both states, and being chosen changes only colours. The buttons
 * therefore keep their size when the choice moves.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    card: { padding: space[4], gap: space[3] },
    labels: { ...row, justifyContent: "space-between" },
    script: { minHeight: 120, textAlignVertical: "top", paddingVertical: space[3] },
    voices: { ...row, flexWrap: "wrap", gap: space[2] },
    voice: {
      ...row,
      gap: space[2],
      minHeight: size.touch,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceInteractive,
    },
    chosen: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
  }),
);
