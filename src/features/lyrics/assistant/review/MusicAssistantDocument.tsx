/*
 * Splits the lyrics into runs with `assistantDocumentRuns` and renders them in order: a run with a
 * `direction` becomes a left-to-right chip, any other run becomes large lyric text.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, SVText } from "../../../../ui";
import { assistantDocumentRuns } from "./assistantDocumentRuns";

/** Lyrics to read, with their labels set apart. */
export function MusicAssistantDocument({ value }: { value: string }) {
  const styles = useStyles();
  // Label text is trimmed so that stray spaces or line breaks don't stretch the chip, while lyric
  // runs keep theirs. The index can serve as the key because the runs hold no state of their own.
  return (
    <View style={styles.document}>
      {assistantDocumentRuns(value).map(({ direction, text }, index) =>
        direction ? (
          <View key={index} style={styles.label}>
            <SVText selectable ltr align="left" color="primary" style={styles.labelText}>
              {text.trim()}
            </SVText>
          </View>
        ) : (
          <SVText key={index} selectable style={styles.lyrics}>
            {text}
          </SVText>
        ),
      )}
    </View>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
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
