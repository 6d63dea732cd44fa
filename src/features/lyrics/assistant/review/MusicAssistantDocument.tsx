import { StyleSheet, View } from "react-native";
import { SVText, themedStyles } from "../../../../ui";
import { assistantDocumentRuns } from "./assistantDocumentRuns";

interface MusicAssistantDocumentProps {
  isDarkMode: boolean;
  value: string;
}

/** Lyrics to read, with their labels set apart. */
export function MusicAssistantDocument({ isDarkMode, value }: MusicAssistantDocumentProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <View style={styles.document}>
      {assistantDocumentRuns(value).map(({ direction, text }, index) =>
        direction ? (
          <View key={index} style={styles.label}>
            <SVText
              isDarkMode={isDarkMode}
              selectable
              ltr
              align="left"
              color="primary"
              style={styles.labelText}
            >
              {text.trim()}
            </SVText>
          </View>
        ) : (
          <SVText key={index} isDarkMode={isDarkMode} selectable style={styles.lyrics}>
            {text}
          </SVText>
        ),
      )}
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    document: { gap: space[2] },
    label: {
      alignSelf: "flex-start",
      paddingHorizontal: space[2],
      paddingVertical: space[1],
      borderRadius: radius.xs,
      backgroundColor: colors.primarySoft,
    },
    labelText: { fontSize: 12, lineHeight: 18 },
    lyrics: { fontSize: 16, lineHeight: 30 },
  }),
);
