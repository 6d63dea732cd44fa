import { useState } from "react";
import { useLatestOnly } from "../../frame/useLatestOnly";
import { oncePerObject } from "../../lib/oncePerObject";
import { firstText } from "../../lib/text";
import type { ReplyEnvelope } from "../../services/replies";
import { isReadableCatalog, loadTelecomCatalog } from "./catalog";
import { EMPTY_CATALOG, normalizeCatalogData, type TelecomCatalog } from "./packages/packageCatalog";

interface CatalogState {
  catalog: TelecomCatalog;
  /** The catalogue as the server sent it; empty when it could not be loaded. */
  source: ReplyEnvelope;
  isLoading: boolean;
  error: string;
}

const NOTHING: CatalogState = { catalog: EMPTY_CATALOG, source: {}, isLoading: false, error: "" };

// The held catalogue is the same object each time that the packages tab is opened.
const catalogOf = oncePerObject(normalizeCatalogData);

async function readCatalog(force: boolean): Promise<CatalogState> {
  const source = await loadTelecomCatalog(force);
  if (!isReadableCatalog(source) || !source.packages || !source.categories) {
    const error = firstText(source.error, source.RD, "تعذر تحميل كتالوج الباقات الحديث.");
    return { ...NOTHING, error };
  }
  return { ...NOTHING, source, catalog: catalogOf(source) };
}

/** The packages catalogue of one screen, which says when to load it. The newest load wins. */
export function useTelecomCatalog() {
  const [state, setState] = useState(NOTHING);
  const startLoad = useLatestOnly();

  async function load(force = false): Promise<void> {
    const isNewest = startLoad();
    setState((current) => ({ ...current, isLoading: true, error: "" }));
    const loaded = await readCatalog(force).catch(() => ({ ...NOTHING, error: "تعذر تحميل الباقات." }));
    if (isNewest()) setState(loaded);
  }

  return { ...state, load };
}
