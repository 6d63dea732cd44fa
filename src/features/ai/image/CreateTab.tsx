/*
 * Shows the order form and leads the agent through it with a single button. The button always
 * calls `generation.submit`; only its title follows the state, from showing the price to
 * confirming, or to checking when an earlier order is still pending. Edits go straight to `form`,
 * and the price card appears once `generation` has a quote. The component keeps no state of its
 * own, so leaving the tab loses nothing that is held here.
 */
import { StyleSheet, View } from "react-native";
import { errorText } from "../../../lib/errors";
import { rialsText } from "../../../lib/money";
import { row, SV_SPACE, SVButton, SVLabelledValue, SVSurface, SVText } from "../../../ui";
import { OrderedWork } from "../shared/controls/OrderedWork";
import { SVAiProgress } from "../shared/controls/SVAiProgress";
import { SVCompactSelect } from "../shared/controls/SVCompactSelect";
import { orderedWork } from "../shared/orderedWork";
import { AiImageIcon } from "./AiImageIcon";
import { imageDescription } from "./orders/imageDescription";
import type { AiImageGeneration } from "./orders/useAiImageGeneration";
import { PromptCard } from "./PromptCard";
import { AI_IMAGE_FAMILIES, getAiImageFamilyVariants } from "./request/imageModels";
import type { ImageInputForm } from "./request/useImageInput";

interface CreateTabProps {
  form: ImageInputForm;
  generation: AiImageGeneration;
  /**
   * Also true while pictures are prepared or a result is saved, when `generation.busy` may be
   * empty. That is why the lock below accepts an empty value: it covers those two cases and
   * sending an order, but not a price request, a check or a restore.
   */
  busy: boolean;
  onFieldFocus: () => void;
}

/**
 * Only these two steps show a progress line. Other values of `busy` give undefined here, and the
 * line is left out.
 */
const PROGRESS: Partial<Record<AiImageGeneration["busy"], string>> = {
  price: "جارٍ تجهيز الطلب",
  order: "جارٍ إرسال الطلب",
};

/** The order form: prompt and pictures, model, price and button. */
export function CreateTab({ form, generation, busy, onFieldFocus }: CreateTabProps) {
  const { input, familyId } = form;
  // `pendingInput` takes precedence over `quote` in the button's title: with both set, the button
  // offers the check, not the confirmation.
  const { quote, pendingInput, showNotice } = generation;
  // A family without variants gives an empty list, and the second select is then not rendered.
  const variants = getAiImageFamilyVariants(familyId);
  // Preparing pictures wins over the generation's own step, so one progress line is shown even if
  // both are running.
  const progress = form.isPreparing ? "جارٍ تجهيز الصور" : PROGRESS[generation.busy];
  // Typing the next customer's order stops the wait for a price, a check or the history.
  const isLocked = busy && ["", "order"].includes(generation.busy);
  // One picture is enough without any words, but a prompt of spaces alone counts as empty: "   "
  // with no pictures disables the button.
  const isEmpty = !input.prompt.trim() && !input.images.length;

  return (
    <>
      <View style={styles.heading}>
        <AiImageIcon />
        <View style={styles.texts}>
          <SVText type="title" role="heading">
            فكرتك بصورة
          </SVText>
          <SVText color="textSecondary">إنشاء · تعديل · تحسين</SVText>
        </View>
      </View>

      <PromptCard
        form={form}
        disabled={isLocked}
        onFieldFocus={onFieldFocus}
        onPickFailed={(error) => showNotice(errorText(error, ""), "تعذر فتح الصور.")}
      />

      <SVSurface bordered style={styles.card}>
        <SVCompactSelect
          label="النموذج"
          value={familyId}
          items={AI_IMAGE_FAMILIES}
          onChange={form.setFamilyId}
          disabled={isLocked}
        />
        {variants.length ? (
          <SVCompactSelect
            label="الإصدار والجودة"
            value={input.selectedVariant?.id ?? ""}
            items={variants}
            onChange={form.setVariantId}
            disabled={isLocked}
          />
        ) : null}
      </SVSurface>

      {quote ? (
        <SVSurface bordered style={styles.card}>
          <OrderedWork {...orderedWork(imageDescription(input))} />
          <SVLabelledValue
            label="تكلفة الطلب"
            labelColor="textSecondary"
            value={rialsText(quote.price, 3)}
            inRow
            type="title"
            aria-live="polite"
          />
        </SVSurface>
      ) : null}

      {progress ? <SVAiProgress title={progress} /> : null}

      <SVButton
        title={pendingInput ? "فحص الطلب" : quote ? "تأكيد الإنشاء" : "عرض السعر"}
        icon="sparkles"
        disabled={isEmpty}
        loading={busy}
        mustHaveSeen={quote?.quoteToken ?? generation.notice}
        onPress={generation.submit}
      />
    </>
  );
}

const styles = StyleSheet.create({
  heading: { ...row, gap: SV_SPACE[3] },
  texts: { flex: 1 },
  card: { gap: SV_SPACE[3], padding: SV_SPACE[3] },
});
