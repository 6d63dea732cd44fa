/*
 * Loads the "chat" section of the catalogue through the shared hook and passes it, with the Arabic
 * texts for chat apps, to the common grid view.
 */
import { TopupView } from "./TopupView";
import { useDigitalCatalogSection } from "./useDigitalCatalogSection";

export function SocialServicesView() {
  const section = useDigitalCatalogSection("chat", {
    emptyMessage: "لا توجد خدمات متاحة حاليًا.",
    loadErrorMessage: "تعذر الاتصال لتحميل الخدمات",
  });
  return <TopupView mode="chat" section={section} texts={TEXTS} />;
}

const TEXTS = {
  loading: "جاري تحميل الخدمات...",
  title: "تطبيقات الشات",
  icon: "chatbubbles-outline",
  label: "تطبيق",
} as const;
