/*
 * Lets the user prepare and order a video from the selected template, and follow that order in the
 * same sheet. The followed order is first matched to the template; the match decides the hint,
 * what the order button is given and whether the inputs are shown. While a matching order blocks
 * new ones, pictures and music are hidden. Changes go back through the studio, whose next render
 * brings the new request state.
 */
import { ScrollView, StyleSheet } from "react-native";
import { SV_SPACE, SVSafeModal, SVSheetHead, SVSurface, SVSwitchRow } from "../../../../ui";
import {
  getTemplateDuration,
  getTemplateId,
  getTemplateImageText,
  getTemplateMaxImages,
  getTemplateMinImages,
  getTemplateTitle,
} from "../catalog/templates";
import { extractVideoUrl, hasVideoFailed } from "../orders/videoRecords";
import { ImageList } from "../panels/ImageList";
import { OrderAction } from "../panels/OrderAction";
import { SummaryCard } from "../panels/SummaryCard";
import { openOrderProblem } from "../request/validation";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";
import { StudioToast } from "../studio/StudioToast";
import { TemplatePicture } from "./TemplatePicture";

/** Takes the pictures for the chosen template and orders its video. */
export function TemplateSheet({ studio }: { studio: AiVideoStudio }) {
  const { requestState, templates } = studio;
  // The sheet is also rendered before a template was ever chosen, so the getters then read an
  // empty object. Closing keeps the selection, so the content doesn't vanish with it.
  const template = templates.selectedTemplate ?? {};
  // An open order from another template gives null here. The inputs then stay visible, and it is
  // the validation that refuses a new order.
  const order = orderOfTemplate(studio);
  const { bgm } = requestState.forms.templates;
  return (
    <SVSafeModal
      label="استخدام القالب"
      visible={templates.isSheetVisible}
      keyboardDismissFirst
      onRequestClose={templates.closeSheet}
    >
      <SVSheetHead
        title={getTemplateTitle(template)}
        subtitle={hintFor(order)}
        onClose={templates.closeSheet}
      />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
      >
        <TemplatePicture template={template} onPreview={() => void templates.openPreview(template)} />
        <SummaryCard
          title="تفاصيل القالب"
          rows={[
            ["الصور", getTemplateImageText(template)],
            ["المدة", getTemplateDuration(template) || "حسب القالب"],
          ]}
          price={requestState.prices.templates}
        />
        {order && openOrderProblem(requestState) ? null : (
          <>
            <ImageList
              studio={studio}
              tool="templates"
              min={getTemplateMinImages(template)}
              max={getTemplateMaxImages(template)}
            />
            <SVSurface bordered radius="md">
              <SVSwitchRow
                title="موسيقى خلفية"
                subtitle="تفعيل موسيقى خلفية للفيديو."
                value={bgm}
                onValueChange={(isOn) => studio.setForm("templates", { bgm: isOn })}
              />
            </SVSurface>
          </>
        )}
        <OrderAction studio={studio} tool="templates" order={order} title="إنشاء الفيديو" />
      </ScrollView>
      <StudioToast studio={studio} />
    </SVSafeModal>
  );
}

/** The order that is followed, if it was made from this template. */
function orderOfTemplate({ orders, templates }: AiVideoStudio) {
  // This is the unfiltered order, unlike the one in the request state. An overdue order therefore
  // still shows its status here, while the inputs are back for a new one.
  const { activeOrder } = orders;
  if (activeOrder?.mode !== "templates" || !templates.selectedTemplate) return null;
  const code = getTemplateId(templates.selectedTemplate);
  // Only two known codes that differ rule the order out. If either is missing, the order counts as
  // this template's, so its status isn't lost.
  return activeOrder.templateCode && code && activeOrder.templateCode !== code ? null : activeOrder;
}

function hintFor(order: ReturnType<typeof orderOfTemplate>): string {
  // A failed order gets the same hint as none, because the user can start again.
  if (!order || hasVideoFailed(order)) return "ارفع الصور المطلوبة ثم أنشئ الفيديو.";
  // A video link is what marks the order as ready; without one it counts as still in progress.
  return extractVideoUrl(order) ? "الفيديو جاهز داخل هذه النافذة." : "طلبك قيد المعالجة. حدّث الحالة من هنا.";
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[4] },
});
