/*
 * Checks whether a tool's video can be ordered and answers with a message for the user, where an
 * empty string means no objection. The form's own faults come first, judged per tool on price,
 * picture count and description; a form that passes is then held against the order still under
 * way. That last check is also exported, so that a view can ask about the open order without
 * judging the form.
 */
import { getImageRangeText, getTemplateMaxImages, getTemplateMinImages } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import { isVideoOpen } from "../orders/videoRecords";
import { picturesOf, type AiVideoRequestState } from "./requestState";
import { veoInputMode } from "./videoForms";

/** In characters. */
export const PROMPT_LIMIT = 1500;
/** The maximum number of pictures per saved reference. */
export const MAX_REFERENCE_IMAGES = 3;

const NO_PRICE = "التسعير غير متاح لهذا الخيار.";
const ONE_PICTURE = "تحريك الصورة يحتاج صورة واحدة.";

/** Why the tool's video can't be ordered; empty if it can. */
export function validateAiVideoSubmission(tool: VideoToolId, state: AiVideoRequestState): string {
  return problemOf(tool, state) || openOrderProblem(state);
}

function problemOf(tool: VideoToolId, state: AiVideoRequestState): string {
  const { forms, prices, selectedTemplate, selectedReference } = state;
  const count = picturesOf(tool, state).length;
  // A missing price compares as false here, just like 0, so both block the order.
  const hasPrice = prices[tool] > 0;
  const { prompt } = forms[tool];
  switch (tool) {
    case "text2video": {
      const { requiredImages } = veoInputMode(forms.text2video);
      if (!hasPrice) return NO_PRICE;
      // An input mode with 0 required pictures skips this check. With 2 required, one picture is
      // refused, and so are three.
      if (requiredImages && count !== requiredImages) {
        return requiredImages === 1 ? ONE_PICTURE : "بداية ونهاية تحتاج صورتين: صورة بداية وصورة نهاية.";
      }
      return promptProblem(prompt, requiredImages ? "وصف الحركة مطلوب." : "الوصف مطلوب.");
    }
    case "img2video":
      if (!hasPrice) return NO_PRICE;
      if (count !== 1) return ONE_PICTURE;
      return promptProblem(prompt, "الوصف مطلوب.");
    case "startend":
      if (!hasPrice) return NO_PRICE;
      if (count !== 2) return "البداية والنهاية تحتاج صورتين: صورة بداية وصورة نهاية.";
      return promptProblem(prompt, "وصف الانتقال مطلوب.");
    case "reference":
      if (!selectedReference) return "احفظ أو اختر مرجعًا أولًا.";
      if (!hasPrice) return NO_PRICE;
      if (count < 1 || count > MAX_REFERENCE_IMAGES) {
        return `المرجع يحتاج من 1 إلى ${MAX_REFERENCE_IMAGES} صور.`;
      }
      return promptProblem(prompt, "وصف المشهد مطلوب.");
    case "templates": {
      if (!selectedTemplate) return "اختر قالبًا أولًا.";
      if (!hasPrice) return "التسعير غير متاح لهذا القالب.";
      const [min, max] = [getTemplateMinImages(selectedTemplate), getTemplateMaxImages(selectedTemplate)];
      // Both limits are allowed: with 1 to 3, a count of 0 or 4 is refused. Templates need no
      // description, so the prompt isn't checked.
      return count < min || count > max ? `هذا القالب يحتاج ${getImageRangeText(min, max)}.` : "";
    }
  }
}

function promptProblem(prompt: string, whenEmpty: string): string {
  // Spaces at the ends don't count, so a prompt of blanks is empty. Exactly 1500 characters pass,
  // 1501 don't.
  const { length } = prompt.trim();
  if (!length) return whenEmpty;
  return length > PROMPT_LIMIT ? `الوصف يتجاوز ${PROMPT_LIMIT} حرف.` : "";
}

/** One video at a time: the next one must wait until the last is finished or has failed. */
export function openOrderProblem({ activeOrder }: AiVideoRequestState): string {
  if (!activeOrder || !isVideoOpen(activeOrder)) return "";
  return "يوجد طلب فيديو قيد المتابعة. حدّث الحالة أو انتظر اكتماله.";
}
