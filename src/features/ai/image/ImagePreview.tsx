/*
 * Shows one result large in a modal, with actions to save and share it. It is fully controlled by
 * its parent: `image` decides both whether the modal is visible and what it contains, and closing
 * only calls `onClose`. The parent must then set `image` to null, or the preview stays open.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_RADIUS, SV_SPACE, SVIconButton, SVNotice, SVSafeModal, SVText } from "../../../ui";
import { ResultPicture } from "../shared/controls/ResultPicture";
import { SVAiResultActions } from "../shared/controls/SVAiResultActions";
import type { AiImageResultRecord } from "./orders/imageRecords";

interface ImagePreviewProps {
  /** The preview is open while this is set. */
  image: AiImageResultRecord | null;
  saving: boolean;
  /** The studio's own notice is hidden behind the preview. */
  notice: string;
  onSave: (image: AiImageResultRecord) => void;
  onShare: (image: AiImageResultRecord) => void;
  /**
   * Called by the close button and by the modal's own close request, so both ways out need the
   * same handling.
   */
  onClose: () => void;
}

export function ImagePreview({ image, saving, notice, onSave, onShare, onClose }: ImagePreviewProps) {
  return (
    <SVSafeModal
      label="معاينة الصورة"
      visible={image !== null}
      presentation="center"
      animationType="fade"
      keyboardDismissFirst
      onRequestClose={onClose}
      contentStyle={styles.card}
    >
      {image ? (
        <>
          <View style={styles.head}>
            <SVText type="section" numberOfLines={1} style={styles.title}>
              {image.title || "صورة AI"}
            </SVText>
            <SVIconButton icon="close" label="إغلاق المعاينة" onPress={onClose} />
          </View>
          <ResultPicture image={image} style={styles.picture} />
          <SVAiResultActions saving={saving} onSave={() => onSave(image)} onShare={() => onShare(image)} />
          {notice ? <SVNotice text={notice} /> : null}
        </>
      ) : null}
    </SVSafeModal>
  );
}

/**
 * The square reserves the same space for every picture, and `contain` shows it whole: in a
 * 300-point square, a 3:2 picture takes 300 by 200 and leaves 50 points above and below.
 */
const styles = StyleSheet.create({
  card: { gap: SV_SPACE[3], padding: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[2] },
  title: { flex: 1 },
  picture: { width: "100%", aspectRatio: 1, borderRadius: SV_RADIUS.md, resizeMode: "contain" },
});
