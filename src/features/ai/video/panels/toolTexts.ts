/*
 * Holds the Arabic texts for the tools that generate with a chosen model, keyed by tool. The
 * Record type makes the compiler demand a complete entry for each ModelTool, so a new tool can't
 * be added without its texts. FROM_PICTURES_TEXTS replaces just two fields of the text2video
 * entry; the others stay in use.
 */
import type { ModelTool } from "../request/videoForms";

/**
 * All fields are required strings, so a reader needs no check for a missing text.
 */
interface ToolTexts {
  title: string;
  subtitle: string;
  /**
   * Names the choice of movement. The order carries a movement for img2video, startend and
   * reference, but not for text2video.
   */
  movement: string;
  /** Shown under the switch for background music. */
  music: string;
  prompt: string;
  placeholder: string;
  summary: string;
  button: string;
}

/**
 * Shared by img2video and startend, so a change here shows in both. The reference tool has its own
 * wording.
 */
const MUSIC = "تشغيل الموسيقى إن كان الخيار مدعومًا.";

/** The labels and hints of each tool. */
export const TOOL_TEXTS: Readonly<Record<ModelTool, ToolTexts>> = {
  text2video: {
    title: "فيو ثري Veo3",
    subtitle: "",
    movement: "",
    music: "",
    prompt: "وصف الفيديو",
    placeholder: "مثال: إعلان عمودي لتطبيق خدمات رقمية، هاتف يلمع، انتقالات ناعمة، عرض سريع للميزة.",
    summary: "ملخص فيو ثري",
    button: "إنشاء فيديو فيو ثري",
  },
  img2video: {
    title: "تحريك صورة",
    subtitle: "ارفع صورة واحدة، ثم اختر النموذج والمدة والحركة.",
    movement: "حركة الفيديو",
    music: MUSIC,
    prompt: "وصف الحركة",
    placeholder: "اكتب وصف الحركة أو المشهد المطلوب بوضوح.",
    summary: "ملخص التحريك",
    button: "إنشاء الفيديو",
  },
  startend: {
    title: "بداية ونهاية",
    subtitle: "ارفع صورة البداية وصورة النهاية، ثم اكتب شكل الانتقال بينهما.",
    movement: "حركة الانتقال",
    music: MUSIC,
    prompt: "وصف الانتقال",
    placeholder: "مثال: يتحول المنتج تدريجيًا من اللقطة الأولى إلى اللقطة الثانية بحركة سينمائية ناعمة.",
    summary: "ملخص البداية والنهاية",
    button: "إنشاء فيديو البداية والنهاية",
  },
  reference: {
    title: "نفس المنتج أو الشخصية",
    subtitle: "احفظ مرجعًا ثم اصنع له مشاهد مختلفة بدون إعادة بناء الأداة من الصفر.",
    movement: "حركة الفيديو",
    music: "تفعيل موسيقى مناسبة تلقائيًا إن كان النموذج يدعمها.",
    prompt: "وصف المشهد",
    placeholder: "مثال: اجعل نفس المنتج يظهر على طاولة سوداء فاخرة وسط إضاءة ذهبية وحركة كاميرا بطيئة.",
    summary: "ملخص المرجع الثابت",
    button: "إنشاء فيديو بنفس المرجع",
  },
};

/** The first tool has other texts for videos made from pictures. */
export const FROM_PICTURES_TEXTS: Pick<ToolTexts, "placeholder" | "button"> = {
  placeholder: "مثال: حرّك الصورة بحركة كاميرا بطيئة، إضاءة فاخرة، ابتسامة طبيعية، انتقال ناعم.",
  button: "إنشاء فيديو من الصورة",
};
