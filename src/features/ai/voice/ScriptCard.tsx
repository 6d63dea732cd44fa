import { StyleSheet, View } from "react-native";
import {
  faded,
  getSVTheme,
  row,
  SVIcon,
  SVPressable,
  SVSurface,
  SVText,
  SVTextField,
  themedStyles,
} from "../../../ui";
import type { AiVoiceStudio } from "./useAiVoiceStudio";
import { AI_VOICE_FEATURE, AI_VOICE_VOICES } from "./voiceRules";

/** The script and the voice. */
export function ScriptCard({ isDarkMode, studio }: { isDarkMode: boolean; studio: AiVoiceStudio }) {
  const { loading } = studio;
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <View style={styles.labels}>
        <SVText isDarkMode={isDarkMode} type="label" color="textSecondary">
          نص الإعلان
        </SVText>
        <SVText isDarkMode={isDarkMode} type="label" color="textMuted" ltr>
          {`${studio.chars}/${AI_VOICE_FEATURE.maxChars}`}
        </SVText>
      </View>
      <SVTextField
        isDarkMode={isDarkMode}
        aria-label="نص الإعلان"
        placeholder="اكتب نص الإعلان"
        multiline
        maxLength={AI_VOICE_FEATURE.maxChars}
        editable={!loading}
        value={studio.text}
        onChangeText={studio.setText}
        inputStyle={styles.script}
      />
      <SVText isDarkMode={isDarkMode} type="label" color="textSecondary">
        الصوت
      </SVText>
      <View role="radiogroup" aria-label="الصوت" style={styles.voices}>
        {AI_VOICE_VOICES.map(({ code, title }) => {
          const isChosen = code === studio.voiceCode;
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
              <SVText isDarkMode={isDarkMode} type="label" color={isChosen ? "primary" : "text"}>
                {title}
              </SVText>
            </SVPressable>
          );
        })}
      </View>
    </SVSurface>
  );
}

const stylesOf = themedStyles(({ colors, radius, size, space }) =>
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
