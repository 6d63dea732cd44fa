import { SVNotice } from "../../../../ui";
import type { useAiVideoCatalog } from "./useAiVideoCatalog";

interface CatalogNoticeProps {
  isDarkMode: boolean;
  catalog: Pick<ReturnType<typeof useAiVideoCatalog>, "loading" | "error" | "reloadCatalog">;
  loadingText: string;
}

/** Shown instead of the catalogue while it is loading or after it failed. */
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
