import { StyleSheet, View } from "react-native";
import { makeStyles, nameText, row, SVReadTogether, SVStoredImage, SVText } from "../../../../ui";
import { shortened } from "../orderName";

/** What is paid for, taken from the request that is sent. */
export interface OrderedWorkProps {
  /** The addresses of the photos. */
  pictures?: readonly string[];
  /** At most two. Each can take two lines on the screen. */
  texts: readonly string[];
}

/** More than fits on two lines, but not so much that a screen reader reads the whole text. */
const MAX_CHARS = 140;

/** Shown beside a price, where the form is off the screen and may still have the last customer's entries. */
export function OrderedWork({ pictures = [], texts }: OrderedWorkProps) {
  const styles = useStyles();
  const lines = texts.map((text) => shortened(text, MAX_CHARS)).filter(Boolean);
  if (!pictures.length && !lines.length) return null;
  return (
    <SVReadTogether aria-live="polite" style={styles.work}>
      {pictures.map((uri, index) => (
        <SVStoredImage key={index} uri={uri} label={`صورة ${index + 1}`} style={styles.picture} />
      ))}
      <View style={styles.texts}>
        {lines.map((line, index) => (
          <SVText key={index} numberOfLines={2} style={styles.text}>
            {line}
          </SVText>
        ))}
      </View>
    </SVReadTogether>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    work: { ...row, flexWrap: "wrap", gap: space[2] },
    picture: { width: 40, height: 40, borderRadius: radius.sm, backgroundColor: colors.surfaceInteractive },
    // Beside three photos, the texts would be too narrow: they move below them.
    texts: { flex: 1, minWidth: 180 },
    text: { ...nameText, fontWeight: "800" },
  }),
);
