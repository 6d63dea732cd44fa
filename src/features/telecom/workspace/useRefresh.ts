import { useOneAtATime } from "../../../frame/useOneAtATime";
import { API } from "../../../services/api";
import { loadTelecomCatalog } from "../catalog";

/** Fetches the packages catalogue and the telecom policy again. If that fails, the app keeps what it has. */
export function useRefresh() {
  const [isRefreshing, runAlone] = useOneAtATime();

  function refresh(): void {
    void runAlone(async () => {
      await Promise.allSettled([loadTelecomCatalog(true), API.refreshTelecomPolicy()]);
    });
  }
  return { isRefreshing, refresh };
}
