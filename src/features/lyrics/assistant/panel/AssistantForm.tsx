/*
 * Renders the order form from the tier choice and instructions down to the price, the progress and
 * the outcome. The state lives in the `assistant` object that is passed in; the form derives a few
 * flags from it and calls its methods. Control goes from `createQuote` to a `quote`, and from
 * there to `run(quote)` or, on cancelling, to `setSelected(null)`. While a task runs, the price
 * steps are hidden and the tier and undo controls are disabled, so the form can't start a second
 * order meanwhile.
 */
import { StyleSheet } from "react-native";
import { showAlert } from "../../../../platform/alert";
import { SV_SPACE, SVButton, SVKeyboardForm, SVNotice } from "../../../../ui";
import { MusicQualityChoice } from "../../../ai/shared/controls/MusicQualityChoice";
import {
  isAssistantUnresolved,
  musicAssistantFailureDetails,
  musicAssistantSuccessNotice,
} from "../../engine";
import type { MusicAssistant } from "../useAiMusicAssistant";
import type { AiMusicAssistantPanelProps } from "./AiMusicAssistantPanel";
import { Availability } from "./Availability";
import { OrderProgress } from "./OrderProgress";
import { PriceOffer } from "./PriceOffer";
import { ResultList } from "./ResultList";
import { Instructions } from "./Instructions";

/**
 * Takes over the panel's props except `onApplied`, as no result is applied in this form, and
 * declares `assistant` again with the type that the child components expect.
 */
interface AssistantFormProps extends Omit<AiMusicAssistantPanelProps, "assistant" | "onApplied"> {
  assistant: MusicAssistant;
}

/** The instructions, the price and the order's status. */
export function AssistantForm({ assistant, onUndo, hasUndo, isUndone }: AssistantFormProps) {
  const { enabled, busy, order, quote, notice, styleMode } = assistant;
  // `busy` holds the name of the running task, such as "quote", and is an empty string when
  // nothing runs.
  const isIdle = busy === "";
  // An empty text means that no success notice is rendered, so an order that fails `isOrderOfSong`
  // can't announce success here.
  const success = isIdle && assistant.isOrderOfSong ? musicAssistantSuccessNotice(order) : "";
  // While an order's money is still held, "refunded" for an earlier one would be read as being about this one.
  const failure = isAssistantUnresolved(order) ? null : assistant.lastFailure;

  // The price button and the offer exclude each other: the button needs `quote` to be missing, the
  // offer needs it to be there. The offer, progress, undo and result list don't depend on
  // `enabled`, so paid work stays within reach while new orders are closed.
  return (
    <SVKeyboardForm contentContainerStyle={styles.content}>
      {(onFieldFocus) => (
        <>
          {enabled ? null : <Availability assistant={assistant} />}
          <MusicQualityChoice
            value={assistant.qualityTier}
            capabilities={assistant.tierCapabilities}
            onChange={assistant.setQualityTier}
            disabled={!isIdle}
          />
          {enabled ? <Instructions assistant={assistant} onFocus={onFieldFocus} /> : null}
          {enabled && isIdle && !quote ? (
            <SVButton
              icon="pricetag-outline"
              title="عرض السعر"
              label={
                styleMode === "preserve" ? "مراجعة تكلفة تحسين الكلمات" : "مراجعة تكلفة تحسين الكلمات والنمط"
              }
              mustHaveSeen={notice}
              onPress={() => void assistant.createQuote("lyrics")}
            />
          ) : null}
          {quote && isIdle ? (
            <PriceOffer
              quote={quote}
              onConfirm={() => void assistant.run(quote)}
              onCancel={() => assistant.setSelected(null)}
            />
          ) : null}
          <OrderProgress assistant={assistant} />
          {success ? <SVNotice tone="success" text={success} /> : null}
          {notice ? <SVNotice text={notice} /> : null}
          {isIdle && failure ? (
            <SVButton
              variant="secondary"
              compact
              icon="information-circle-outline"
              title="تفاصيل التعذّر"
              onPress={() => showAlert("تفاصيل التعذّر", musicAssistantFailureDetails(failure))}
            />
          ) : null}
          {hasUndo ? (
            <SVButton
              variant="secondary"
              compact
              icon={isUndone ? "arrow-redo-outline" : "arrow-undo-outline"}
              title={isUndone ? "استعادة التحسين" : "تراجع عن التحسين"}
              disabled={!isIdle}
              onPress={onUndo}
            />
          ) : null}
          <ResultList assistant={assistant} />
        </>
      )}
    </SVKeyboardForm>
  );
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[3], paddingVertical: SV_SPACE[3] },
});
