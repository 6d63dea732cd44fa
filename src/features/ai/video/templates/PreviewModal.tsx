/*
 * Shows a template's sample in a centred window whose content follows the browser's preview state.
 * Null keeps it closed, an empty uri shows the progress of the copy, and a filled uri starts the
 * player. Closing sets the state to null, and a copy that arrives after that doesn't open the
 * window again.
 */
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { row, SV_SPACE, SVIconButton, SVSafeModal, SVText } from "../../../../ui";
import { CopyProgress } from "../../shared/controls/CopyProgress";
import { SVAiVideoPlayer } from "../../shared/controls/SVAiVideoPlayer";
import { getTemplateId, getTemplateTitle } from "../catalog/templates";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";

/** Plays a template's sample video. */
export function PreviewModal({ studio }: { studio: AiVideoStudio }) {
  const { preview, closePreview } = studio.templates;
  // 72 % of the window's height, but at most 560: a height of 700 gives 504, and from about 778 on
  // it stays at 560.
  const height = Math.min(560, useWindowDimensions().height * 0.72);
  return (
    <SVSafeModal
      label="معاينة القالب"
      visible={preview !== null}
      presentation="center"
      animationType="fade"
      keyboardDismissFirst
      onRequestClose={closePreview}
      contentStyle={[styles.card, { height }]}
    >
      <View style={styles.head}>
        <SVText type="section" numberOfLines={1} style={styles.title}>
          {preview ? getTemplateTitle(preview.template) : ""}
        </SVText>
        <SVIconButton icon="close" label="إغلاق المعاينة" onPress={closePreview} />
      </View>
      {preview && !preview.uri ? (
        <View style={styles.coming}>
          <CopyProgress share={preview.share} />
        </View>
      ) : null}
      {preview?.uri ? (
        <SVAiVideoPlayer
          videoId={getTemplateId(preview.template)}
          uri={preview.uri}
          autoPlay
          loop
          style={styles.player}
        />
      ) : null}
    </SVSafeModal>
  );
}

/**
 * The progress and the player both fill what the head leaves of the fixed height, so the card
 * keeps its size when one replaces the other.
 */
const styles = StyleSheet.create({
  card: { gap: SV_SPACE[3], padding: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[2] },
  title: { flex: 1 },
  coming: { flex: 1, alignItems: "center", justifyContent: "center" },
  player: { flex: 1, aspectRatio: undefined },
});
