/*
 * Shows one dialog for the whole export and picks its content by the controller's phase: a spinner
 * with progress, the finished video with save and share, or an error with an optional retry. It
 * has no state of its own; buttons call the controller, whose next state redraws the dialog.
 * Whether a phase counts as busy depends on `BUSY_TEXTS`, and this also decides what closing
 * means.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import {
  row,
  SV_SPACE,
  SVButton,
  SVLiveRegion,
  SVSafeModal,
  SVSpinner,
  SVText,
  useSVTheme,
} from "../../../../ui";
import { SVAiVideoPlayer } from "../../../ai/shared/controls/SVAiVideoPlayer";
import type { LyricVideoExportState } from "./lyricVideoExport";
import type { LyricVideoExportController } from "./useLyricVideoExport";

/**
 * The dialog depends on these members alone, so a plain object that has them can drive it.
 */
type Actions = "canRetry" | "cancel" | "release" | "retry" | "save" | "share" | "state";

interface LyricVideoExportModalProps {
  controller: Pick<LyricVideoExportController, Actions>;
}

/**
 * Serves both as the visible heading and as the dialog's label.
 */
const TITLE = "إنتاج فيديو الكلمات";

/**
 * A phase with a text here is busy. A new phase of running work needs an entry, or closing the
 * dialog would release the export instead of cancelling it.
 */
const BUSY_TEXTS: Partial<Record<LyricVideoExportState["phase"], string>> = {
  downloading: "تجهيز الأغنية…",
  exporting: "إنتاج الفيديو…",
  saving: "حفظ الفيديو…",
  sharing: "مشاركة الفيديو…",
};

/** Follows an export from the download to the finished video. */
export function LyricVideoExportModal({ controller }: LyricVideoExportModalProps) {
  const { colors } = useSVTheme();
  const { state } = controller;
  const busyText = BUSY_TEXTS[state.phase];
  // Shared by the button at the bottom and the dialog's own close request, so both cancel running
  // work, saving and sharing included, and both release a finished or failed export.
  const close = () => void (busyText ? controller.cancel() : controller.release());
  // A cancelled export hides the dialog just like an idle one. While work is running, a tap on the
  // backdrop doesn't close it. Progress is a fraction that is clamped to 0 to 1 before it is
  // shown, so 0.456 gives 46% and 1.2 gives 100%; if it isn't finite, the percentage is left out.
  // The request to keep the app open appears in the phases whose state has a progress field. A
  // ready video that isn't in the library carries a warning, because closing gives it up.
  return (
    <SVSafeModal
      label={TITLE}
      visible={state.phase !== "idle" && state.phase !== "cancelled"}
      dismissOnBackdrop={!busyText}
      onRequestClose={close}
    >
      <ScrollView contentContainerStyle={styles.content}>
        <SVText type="title" align="center" role="heading">
          {TITLE}
        </SVText>
        {busyText ? (
          <SVLiveRegion style={styles.progress}>
            <SVSpinner size="large" color={colors.primary} />
            <SVText type="section" align="center">
              {busyText}
            </SVText>
            {state.phase === "exporting" && Number.isFinite(state.progress) ? (
              <SVText type="title" color="primary" align="center" ltr>
                {`${Math.round(Math.min(1, Math.max(0, state.progress)) * 100)}%`}
              </SVText>
            ) : null}
            {"progress" in state ? (
              <SVText color="textSecondary" align="center">
                أبقِ التطبيق مفتوحًا حتى يكتمل الفيديو.
              </SVText>
            ) : null}
          </SVLiveRegion>
        ) : null}
        {state.phase === "ready" ? (
          <>
            {state.localSaved ? null : (
              <SVText color="danger" align="center" style={styles.warning}>
                احفظ الفيديو قبل الإغلاق
              </SVText>
            )}
            <SVAiVideoPlayer uri={state.uri} autoPlay style={styles.video} />
            <View style={styles.buttons}>
              <SVButton
                title="حفظ"
                icon="download-outline"
                onPress={() => void controller.save()}
                style={styles.button}
              />
              <SVButton
                title="مشاركة"
                icon="share-social-outline"
                variant="secondary"
                onPress={() => void controller.share()}
                style={styles.button}
              />
            </View>
          </>
        ) : null}
        {state.phase === "failed" ? (
          <>
            <SVText color="danger" align="center" aria-live="polite">
              {state.error}
            </SVText>
            {controller.canRetry ? (
              <SVButton
                title="إعادة إنتاج الفيديو دون شراء جديد"
                icon="refresh"
                onPress={() => void controller.retry()}
              />
            ) : null}
          </>
        ) : null}
        <SVButton
          title={busyText ? "إلغاء" : "إغلاق"}
          mustHaveSeen={state.phase}
          variant="secondary"
          onPress={close}
        />
      </ScrollView>
    </SVSafeModal>
  );
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[4], padding: SV_SPACE.page, paddingTop: SV_SPACE[5] },
  progress: { alignItems: "center", gap: SV_SPACE[3], paddingVertical: SV_SPACE[6] },
  warning: { fontWeight: "900" },
  video: { height: 240, aspectRatio: "auto" },
  buttons: { ...row, gap: SV_SPACE[2] },
  button: { flex: 1 },
});
