import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useLatestOnly } from "../../../frame/useLatestOnly";
import { API } from "../../../services/api";
import type { DigitalCatalog } from "../../../services/catalogs/digitalCatalog";
import { collectionToArray } from "./service";

interface SectionMessages {
  emptyMessage?: string;
  loadErrorMessage?: string;
}

interface RunningLoad {
  force: boolean;
  result: Promise<DigitalCatalog | null>;
}

/** The games or the chat apps of the catalogue. */
export function useDigitalCatalogSection(
  section: "games" | "chat",
  {
    emptyMessage = "لا توجد خدمات متاحة حاليًا.",
    loadErrorMessage = "تعذر تحميل الخدمات.",
  }: SectionMessages = {},
) {
  const [catalog, setCatalog] = useState<DigitalCatalog | null>(null);
  const [progress, setProgress] = useState({ loading: true, refreshing: false, error: "" });
  const running = useRef<RunningLoad>(null);
  const startLoad = useLatestOnly();

  /** With `force`, the server is asked again; this takes the place of a plain load that still runs. */
  function reload(force = false): Promise<DigitalCatalog | null> {
    if (running.current?.force === force) return running.current.result;
    const load: RunningLoad = { force, result: fetchCatalog(force) };
    running.current = load;
    void load.result.finally(() => {
      if (running.current === load) running.current = null;
    });
    return load.result;
  }

  async function fetchCatalog(force: boolean): Promise<DigitalCatalog | null> {
    const isNewest = startLoad();
    setProgress((now) => ({ ...now, [force ? "refreshing" : "loading"]: true, error: "" }));
    const end = (error: string) => setProgress({ loading: false, refreshing: false, error });
    try {
      const received = await (force ? API.refreshDigitalCatalog() : API.getDigitalCatalog());
      if (!isNewest()) return null;
      setCatalog(received);
      end(collectionToArray(received?.[section]).length ? "" : emptyMessage);
      return received;
    } catch {
      if (isNewest()) end(loadErrorMessage);
      return null;
    }
  }

  const loadFirst = useEffectEvent(() => void reload());
  useEffect(() => loadFirst(), []);

  return { items: collectionToArray(catalog?.[section]), ...progress, reload };
}
