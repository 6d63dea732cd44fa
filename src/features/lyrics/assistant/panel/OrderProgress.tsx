/*
 * Turns `busy` and `recoveryOrder` into at most one status block, and into nothing if neither is
 * set. `busy` wins, so the button for a status check is gone while a task runs.
 */
import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVButton, SVNotice } from "../../../../ui";
import type { MusicAssistant } from "../useAiMusicAssistant";

/**
 * The keys are the values that `busy` has while a task runs. A new task needs a text here, which
 * is both shown and read out as the label.
 */
const WORK = { quote: "جارٍ احتساب التكلفة", create: "جارٍ تحسين الكلمات", check: "جارٍ تحديث الحالة" };

/** The running task, else the open order with a button that checks its status. */
export function OrderProgress({ assistant }: { assistant: MusicAssistant }) {
  const { busy, recoveryOrder, canRecoverCurrentDraft, check } = assistant;
  if (busy) {
    return (
      <View role="progressbar" aria-label={WORK[busy]} style={styles.work}>
        <SVNotice isBusy plain text={WORK[busy]} />
      </View>
    );
  }
  if (!recoveryOrder) return null;
  // Any status other than "processing" gets the warning tone and the text for an order under
  // review.
  const isProcessing = recoveryOrder.status === "processing";
  const name = canRecoverCurrentDraft ? "طلب التحسين" : "طلب تحسين سابق";
  return (
    <SVNotice
      isBusy={isProcessing}
      tone={isProcessing ? "info" : "warning"}
      text={isProcessing ? `${name} قيد التنفيذ.` : `${name} قيد المراجعة لدى الخدمة.`}
    >
      <SVButton
        tone={isProcessing ? "info" : "warning"}
        compact
        icon="refresh"
        title="فحص الحالة"
        onPress={() => void check()}
      />
    </SVNotice>
  );
}

const styles = StyleSheet.create({ work: { paddingVertical: SV_SPACE[2] } });
