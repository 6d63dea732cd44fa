import { useEffect, useState } from "react";
import { useLatestOnly } from "../../frame/useLatestOnly";
import { oncePerObject } from "../../lib/oncePerObject";
import { isDone, type ReplyEnvelope } from "../../services/replies";
import { isCompleteCatalog, loadTelecomCatalog, onCatalogLoaded } from "./catalog";
import { getResponseMessage } from "./orders/messages";
import { EMPTY_CATALOG, normalizeCatalogData, type TelecomCatalog } from "./packages/packageCatalog";

interface CatalogState {
  catalog: TelecomCatalog;
  /** The catalogue as the server sent it; empty when it could not be loaded. */
  source: ReplyEnvelope;
  isLoading: boolean;
  error: string;
}

const NOT_LOADED = "تعذر تحميل كتالوج الباقات الحديث.";
const NOTHING: CatalogState = { catalog: EMPTY_CATALOG, source: {}, isLoading: false, error: "" };

// The catalogue in memory is the same object each time the packages tab is opened.
const catalogOf = oncePerObject(normalizeCatalogData);

function readCatalog(source: ReplyEnvelope): CatalogState {
  if (isCompleteCatalog(source)) return { ...NOTHING, source, catalog: catalogOf(source) };
  // The text of a successful reply, such as one without packages, isn't a reason.
  return { ...NOTHING, error: isDone(source) ? NOT_LOADED : getResponseMessage(source, NOT_LOADED) };
}

/** The packages catalogue for a screen. The screen decides when to load it, and gets what other screens load. */
export function useTelecomCatalog() {
  const [state, setState] = useState(NOTHING);
  const startLoad = useLatestOnly();
  useEffect(() => onCatalogLoaded((source) => setState(readCatalog(source))), []);

  async function load(force = false): Promise<void> {
    const isNewest = startLoad();
    setState((current) => ({ ...current, isLoading: true, error: "" }));
    const loaded = await loadTelecomCatalog(force).then(readCatalog, () => ({
      ...NOTHING,
      error: "تعذر تحميل الباقات.",
    }));
    if (isNewest()) setState(loaded);
  }

  return { ...state, load };
}
