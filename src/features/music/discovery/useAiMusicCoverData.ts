import { useEffect } from "react";
import { useOwnedStore } from "../../../frame/ownedStore";
import { useAiResultLibrary } from "../../ai/shared/library/useAiResultLibrary";
import type { MusicOrder } from "../replies/musicOrders";
import { createCoverData, isMusicOrder } from "./coverData";

interface CoverDataOptions {
  /** The account and its region. */
  discoveryScope: string;
  /** The orders are shown. They are only loaded then. */
  historyActive?: boolean;
}

const MAX_ORDERS = 50;

/** The studio's catalogue and the account's orders. Until the server replies, the phone's copy is shown. */
export function useAiMusicCoverData({ discoveryScope, historyActive = true }: CoverDataOptions) {
  const library = useAiResultLibrary("music-orders");
  const [{ orders, ...data }, { loadCatalog, loadHistory }] = useOwnedStore(discoveryScope, () =>
    createCoverData({ discoveryScope, library }),
  );

  useEffect(() => {
    if (historyActive) void loadHistory();
  }, [historyActive, loadHistory]);

  const known: readonly MusicOrder[] = orders ?? library.items.filter(isMusicOrder).slice(0, MAX_ORDERS);
  return {
    ...data,
    history: known,
    loadCatalog,
    loadHistory,
  };
}
