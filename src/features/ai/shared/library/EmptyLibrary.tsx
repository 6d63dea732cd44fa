import { SVEmptyState, type SVIconName, SVNotice } from "../../../../ui";
import type { AiResultLibrary } from "./useAiResultLibrary";

interface EmptyLibraryProps {
  library: Pick<AiResultLibrary, "loading" | "error"> & { reload: () => unknown };
  icon: SVIconName;
  /** Shown once it is known that the library is empty. */
  title: string;
  description?: string;
}

/** The state of a library without entries. Above entries, it says that others couldn't be loaded. */
export function EmptyLibrary({ library, ...empty }: EmptyLibraryProps) {
  if (library.error) {
    return <SVNotice tone="danger" text={library.error} onRetry={() => void library.reload()} />;
  }
  if (library.loading) return <SVNotice isBusy text="جارٍ فتح المكتبة…" />;
  return <SVEmptyState {...empty} />;
}
