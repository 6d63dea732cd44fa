import { SVEmptyState, SVPage, SVTopBar } from "../ui";
import { useApp } from "./AppContext";
import type { AppNavigation } from "./navigation";

interface SectionUnavailableProps {
  navigation: AppNavigation;
  title: string;
  /** A tab has nothing to go back to; it offers the menu instead. */
  isTab?: boolean;
}

/** Stands in for every section that this version of the app doesn't have. */
export function SectionUnavailable({ navigation, title, isTab = false }: SectionUnavailableProps) {
  const { isDarkMode } = useApp();
  return (
    <SVPage isDarkMode={isDarkMode} safeTop={!isTab}>
      <SVTopBar
        isDarkMode={isDarkMode}
        title={title}
        onBack={isTab ? undefined : () => navigation.goBack()}
        onMenu={isTab ? navigation.openDrawer : undefined}
      />
      <SVEmptyState
        isDarkMode={isDarkMode}
        icon="time-outline"
        title="هذا القسم غير متاح بعد"
        description="سيظهر هنا في إصدار لاحق من التطبيق."
        style={{ flex: 1 }}
      />
    </SVPage>
  );
}
