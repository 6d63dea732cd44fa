import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useLatestOnly } from "../../../frame/useLatestOnly";
import { asRecord } from "../../../lib/values";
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
  const latest = useRef<DigitalCatalog>(null);
  const startLoad = useLatestOnly();

  /** With `force`, asks the server again and replaces a running load that isn't forced. */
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
    const received = await (force ? refreshCatalog() : getFilledCatalog()).catch(() => null);
    if (!isNewest()) return null;
    if (received) setCatalog(received);
    // Without a reply, the app doesn't know whether the section is empty.
    const problem = received ? emptyMessage : loadErrorMessage;
    const error = collectionToArray(received?.[section]).length ? "" : problem;
    setProgress({ loading: false, refreshing: false, error });
    return received;
  }

  /** The phone keeps its copy for two days, but the server may have left the section empty by mistake. */
  async function getFilledCatalog(): Promise<DigitalCatalog | null> {
    const kept = await API.getDigitalCatalog();
    latest.current = kept;
    return !kept || hasProducts(kept[section]) ? kept : refreshCatalog();
  }

  /** Without a reply, the API returns the same copy again, which doesn't prove that the section is empty. */
  async function refreshCatalog(): Promise<DigitalCatalog | null> {
    const earlier = latest.current;
    const newer = await API.refreshDigitalCatalog();
    if (newer === earlier && !hasProducts(newer?.[section])) return null;
    latest.current = newer;
    return newer;
  }

  const loadFirst = useEffectEvent(() => void reload());
  useEffect(() => loadFirst(), []);

  return { items: collectionToArray(catalog?.[section]), ...progress, reload };
}

const hasProducts = (services: unknown): boolean =>
  collectionToArray(services).some((service) => collectionToArray(asRecord(service).products).length > 0);
