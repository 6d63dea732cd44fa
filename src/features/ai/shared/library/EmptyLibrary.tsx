import { SVEmptyState, type SVIconName, SVNotice } from "../../../../ui";
import type { AiResultLibrary } from "./useAiResultLibrary";

interface EmptyLibraryProps {
  isDarkMode: boolean;
  library: Pick<AiResultLibrary, "loading" | "error"> & { reload: () => unknown };
  icon: SVIconName;
  /** Says that there is nothing yet; shown only where that is known. */
  title: string;
  description?: string;
}

/** Stands where a library has nothing to show: it is on its way, could not be read, or is really empty. */
export function EmptyLibrary({ isDarkMode, library, ...empty }: EmptyLibraryProps) {
  if (library.error) {
    return (
      <SVNotice
        isDarkMode={isDarkMode}
        tone="danger"
        text={library.error}
        onRetry={() => void library.reload()}
      />
    );
  }
  if (library.loading) return <SVNotice isDarkMode={isDarkMode} isBusy text="جارٍ فتح المكتبة…" />;
  return <SVEmptyState isDarkMode={isDarkMode} {...empty} />;
}
