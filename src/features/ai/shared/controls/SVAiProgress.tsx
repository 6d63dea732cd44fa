/*
 * Shows a banner with a spinner, a title and an optional detail for work whose progress isn't
 * measured.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVSpinner, SVText, useSVTheme } from "../../../../ui";

interface SVAiProgressProps {
  title?: string;
  detail?: string;
}

/**
 * The title is also the label for screen readers. No value is given for the progress bar, so it
 * counts as indeterminate. An empty detail takes up no line.
 */
export function SVAiProgress({ title = "جاري تنفيذ الطلب", detail }: SVAiProgressProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  return (
    <View role="progressbar" aria-label={title} style={styles.banner}>
      <SVSpinner size="small" color={colors.primary} />
      <View style={styles.texts}>
        <SVText style={styles.title}>{title}</SVText>
        {detail ? (
          <SVText type="label" color="textSecondary">
            {detail}
          </SVText>
        ) : null}
      </View>
    </View>
  );
}

/**
 * `flex: 1` gives the texts the width left beside the spinner, so a long detail wraps there.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    banner: {
      ...row,
      gap: space[3],
      padding: space[3],
      borderRadius: radius.md,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1 },
    title: { fontWeight: "800" },
  }),
);
