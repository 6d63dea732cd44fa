import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVButton, SVNotice } from "../../../../ui";
import { type AssistantResult, musicAssistantSuccessNotice } from "../../engine";
import { MusicAssistantReview } from "../review/MusicAssistantReview";
import { reviewStatus } from "../review/reviewTexts";
import type { MusicAssistant } from "../useAiMusicAssistant";

interface OpenResultProps {
  assistant: MusicAssistant;
  preview: AssistantResult;
  onApplied: () => void;
}

/** Shows a finished result, which the user can apply to the song. */
export function OpenResult({ assistant, preview, onApplied }: OpenResultProps) {
  const { order, previewOrderId, previewProblem, styleMode, notice } = assistant;
  // If the review has a status text of its own, this notice would only take room from the lyrics.
  const isNews = order?.orderId === previewOrderId && !reviewStatus(preview);
  const success = isNews ? musicAssistantSuccessNotice(order) : "";
  return (
    <View style={styles.result}>
      <MusicAssistantReview
        preview={preview}
        preserveStyle={styleMode === "preserve" || preview.styleMode === "preserve"}
        problem={previewProblem}
        // A status check of another order may be running.
        busy={assistant.busy !== ""}
        onApply={(editIds) => {
          if (assistant.apply("", editIds)) onApplied();
        }}
        notice={notice}
      >
        <SVButton
          variant="ghost"
          compact
          icon="chevron-forward"
          title="العودة إلى المساعد"
          onPress={assistant.closeResult}
          style={styles.back}
        />
        {success ? <SVNotice tone="success" text={success} plain /> : null}
      </MusicAssistantReview>
    </View>
  );
}

const styles = StyleSheet.create({
  result: { flex: 1, paddingBottom: SV_SPACE[3] },
  back: { alignSelf: "flex-end" },
});
