/*
 * Loads the games section of the digital catalogue and hands it, with the wording for games, to
 * the shared top-up view.
 */
import { TopupView } from "./TopupView";
import { useDigitalCatalogSection } from "./useDigitalCatalogSection";

export function GamesTopupView() {
  const section = useDigitalCatalogSection("games", {
    emptyMessage: "لا توجد ألعاب متاحة حاليًا.",
    loadErrorMessage: "تعذر الاتصال لتحميل الألعاب",
  });
  return <TopupView mode="game" section={section} texts={TEXTS} />;
}

const TEXTS = {
  loading: "جاري تحميل الألعاب...",
  title: "اختر لعبتك",
  icon: "game-controller-outline",
  label: "لعبة",
} as const;
