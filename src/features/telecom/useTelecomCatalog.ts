import { useRef, useState } from "react";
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

async function readCatalog(force: boolean): Promise<CatalogState> {
  const source = await loadTelecomCatalog(force);
  if (!isReadableCatalog(source) || !source.packages || !source.categories) {
    const error = firstText(source.error, source.RD, "تعذر تحميل كتالوج الباقات الحديث.");
    return { ...NOTHING, error };
  }
  return { ...NOTHING, source, catalog: normalizeCatalogData(source) };
}

/** The packages catalogue of one screen, which says when to load it. The newest load wins. */
export function useTelecomCatalog() {
  const [state, setState] = useState(NOTHING);
  const newestLoad = useRef(0);

  async function load(force = false): Promise<void> {
    const ticket = ++newestLoad.current;
    setState((current) => ({ ...current, isLoading: true, error: "" }));
    const loaded = await readCatalog(force).catch(() => ({ ...NOTHING, error: "تعذر تحميل الباقات." }));
    if (ticket === newestLoad.current) setState(loaded);
  }

  return { ...state, load };
}
