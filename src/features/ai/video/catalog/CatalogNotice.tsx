import { SVNotice } from "../../../../ui";
import type { useAiVideoCatalog } from "./useAiVideoCatalog";

interface CatalogNoticeProps {
  isDarkMode: boolean;
  catalog: Pick<ReturnType<typeof useAiVideoCatalog>, "loading" | "error" | "reloadCatalog">;
  /** Says what is on its way. */
  loadingText: string;
}

/** Stands where the catalogue is missed: it is on its way, or could not be loaded. */
export function CatalogNotice({ isDarkMode, catalog, loadingText }: CatalogNoticeProps) {
  if (catalog.loading) return <SVNotice isDarkMode={isDarkMode} isBusy text={loadingText} />;
  return catalog.error ? (
    <SVNotice
      isDarkMode={isDarkMode}
      tone="danger"
      text={catalog.error}
      onRetry={() => void catalog.reloadCatalog()}
    />
  ) : null;
}
