/*
 * Holds the services as plain data, in the order in which the screen shows them. The list is built
 * once when the module loads, and that is also when the voice feature's switch is read, so a later
 * change of it would not add or remove the row.
 */
import type { RouteName } from "../../../frame/navigation";
import type { SVIconName } from "../../../ui";
import { AI_VOICE_FEATURE } from "../../ai/voice/voiceRules";

/**
 * The screen uses `title` as the row's key, so two rows of a group can't share one.
 */
interface ServiceRow {
  title: string;
  subtitle: string;
  icon: SVIconName;
  /** The screen or tab that the row opens; without one it opens the sheet of spoken adverts. */
  route?: RouteName;
}

export interface ServiceGroup {
  title: string;
  rows: readonly ServiceRow[];
}

/**
 * The voice advert is the only row without a route. When its feature is off, an empty array is
 * spread in its place and the last group has three rows instead of four. `as const` keeps its icon
 * name a literal type, as a plain string would not fit `SVIconName`.
 */
export const SERVICE_GROUPS: readonly ServiceGroup[] = [
  {
    title: "الاتصالات والمال",
    rows: [
      {
        title: "الشحن والباقات",
        subtitle: "رصيد، باقات واستعلام",
        icon: "phone-portrait-outline",
        route: "الاتصالات",
      },
      { title: "المحفظة الرقمية", subtitle: "إيداع وإرسال ومصارفة", icon: "wallet-outline", route: "Crypto" },
      {
        title: "سجل العمليات",
        subtitle: "مراجعة المدفوعات والحالات",
        icon: "receipt-outline",
        route: "سجل العمليات",
      },
      {
        title: "دفتر الديون",
        subtitle: "متابعة الحسابات الآجلة",
        icon: "book-outline",
        route: "دفتر الديون",
      },
    ],
  },
  {
    title: "الخدمات الرقمية",
    rows: [
      {
        title: "الألعاب والشات",
        subtitle: "شحن وخدمات رقمية",
        icon: "game-controller-outline",
        route: "Games",
      },
      {
        title: "المنتجات الرقمية",
        subtitle: "منتجات واشتراكات رقمية",
        icon: "cube-outline",
        route: "DigitalStore",
      },
      {
        title: "السوشيال ميديا",
        subtitle: "متابعون وتفاعل وخدمات الحسابات",
        icon: "share-social-outline",
        route: "SMM",
      },
      {
        title: "الأرقام الدولية",
        subtitle: "أرقام افتراضية وخدمات رسائل",
        icon: "chatbubbles-outline",
        route: "SMS",
      },
    ],
  },
  {
    title: "الذكاء الاصطناعي",
    rows: [
      { title: "الصور", subtitle: "إنشاء وتصميم الصور", icon: "images-outline", route: "AI_IMAGE" },
      { title: "الفيديو", subtitle: "توليد وتحريك الفيديو", icon: "videocam-outline", route: "AI_VIDEO" },
      {
        title: "الموسيقى",
        subtitle: "إنتاج وإعادة تقديم الصوت",
        icon: "musical-notes-outline",
        route: "AI_MUSIC_COVER",
      },
      ...(AI_VOICE_FEATURE.enabled
        ? [
            {
              title: "الإعلان الصوتي",
              subtitle: "تحويل النص إلى ملف صوتي",
              icon: "mic-outline",
            } as const,
          ]
        : []),
    ],
  },
];
