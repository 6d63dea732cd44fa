import { useEffect, useEffectEvent } from "react";
import { useAppInFront } from "../../../frame/useAppInFront";
import type { SmmOrder } from "./order";
import { ACTIVE_SMM_STATUSES } from "./status";

interface PollingOptions {
  enabled: boolean;
  order: SmmOrder | null;
  refreshOrder: (order: SmmOrder, options: { quiet: boolean }) => Promise<unknown>;
  intervalMs?: number;
}

/** Asks for the shown order again while it still moves and the app is in front. Every new copy begins a new wait. */
export function useSmmOrderPolling({ enabled, order, refreshOrder, intervalMs = 20_000 }: PollingOptions) {
  const isInFront = useAppInFront();
  const poll = useEffectEvent((shown: SmmOrder) => {
    refreshOrder(shown, { quiet: true }).catch(() => undefined);
  });

  useEffect(() => {
    if (!enabled || !isInFront || !order || !ACTIVE_SMM_STATUSES.has(order.status)) return undefined;
    const timer = setInterval(() => poll(order), intervalMs);
    return () => clearInterval(timer);
  }, [enabled, isInFront, order, intervalMs]);
}
