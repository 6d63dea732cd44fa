import { SVNotice } from "../../../../ui";
import type { useAiVideoCatalog } from "./useAiVideoCatalog";

interface CatalogNoticeProps {
  catalog: Pick<ReturnType<typeof useAiVideoCatalog>, "loading" | "error" | "reloadCatalog">;
  loadingText: string;
}

/** Shown instead of the catalogue while it is loading or after it failed. */
export function CatalogNotice({ catalog, loadingText }: CatalogNoticeProps) {
  if (catalog.loading) return <SVNotice isBusy text={loadingText} />;
  return catalog.error ? (
    <SVNotice tone="danger" text={catalog.error} onRetry={() => void catalog.reloadCatalog()} />
  ) : null;
}
