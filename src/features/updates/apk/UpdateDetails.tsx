/*
 * Lists what an update brings, in a short scrolling panel under the bar. The wording is prepared
 * by the helpers in `detailLines`, so this component only lays it out.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { makeStyles, row, SV_SPACE, SVText } from "../../../ui";
import type { UpdateInfo } from "./apkRules";
import { buildUpdateDetailLines, normalizeUpdateDetailText } from "./detailLines";

/**
 * Decides only whether the scroll indicator shows. The height is limited separately by `maxHeight`
 * in the styles, so change both together.
 */
const VISIBLE_LINES = 4;

interface UpdateDetailsProps {
  info: UpdateInfo;
  /** The bar's title, for an update without one. */
  title: string;
  subtitle: string;
}

export function UpdateDetails({ info, title, subtitle }: UpdateDetailsProps) {
  const styles = useStyles();
  // The text of each line is also its React key, so the lines must differ from one another.
  // `buildUpdateDetailLines` drops repetitions.
  const lines = buildUpdateDetailLines(info, subtitle);
  return (
    <View style={styles.panel}>
      <SVText type="meta" color="textMuted">
        ما الذي يتضمنه هذا التحديث؟
      </SVText>
      <SVText type="label" numberOfLines={2}>
        {normalizeUpdateDetailText(info.title) || title}
      </SVText>
      <ScrollView style={styles.list} showsVerticalScrollIndicator={lines.length > VISIBLE_LINES}>
        {lines.map((line) => (
          <View key={line} style={styles.line}>
            <View style={styles.dot} />
            <SVText type="label" numberOfLines={2} style={styles.text}>
              {line}
            </SVText>
          </View>
        ))}
      </ScrollView>
    </View>
  );
}

/**
 * `text` takes the remaining width, so a long line wraps beside its dot instead of running out of
 * the panel.
 */
const useStyles = makeStyles(({ colors }) =>
  StyleSheet.create({
    panel: { padding: SV_SPACE[3], gap: SV_SPACE[1], backgroundColor: colors.surfaceRaised },
    list: { maxHeight: 132 },
    line: { ...row, gap: SV_SPACE[2], paddingVertical: 3 },
    dot: { width: 5, height: 5, borderRadius: 3, backgroundColor: colors.primary },
    text: { flex: 1 },
  }),
);
