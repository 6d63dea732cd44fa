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

const MAX_PAUSE_MS = 10 * 60_000;

/**
 * Refreshes the shown order while it is active and the app is in the foreground. The pauses get longer until its status
 * changes or the agent returns to it.
 */
export function useSmmOrderPolling({ enabled, order, refreshOrder, intervalMs = 20_000 }: PollingOptions) {
  const isInFront = useAppInFront();
  const isPolled = enabled && isInFront && order !== null && ACTIVE_SMM_STATUSES.has(order.status);
  const poll = useEffectEvent(() => order && refreshOrder(order, { quiet: true }));

  useEffect(() => {
    if (!isPolled) return undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isOver = false;
    const wait = (pause: number) => {
      timer = setTimeout(async () => {
        await Promise.resolve(poll()).catch(() => undefined);
        if (!isOver) wait(Math.min(pause * 1.5, MAX_PAUSE_MS));
      }, pause);
    };
    wait(intervalMs);
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [isPolled, order?.id, order?.status, intervalMs]);
}
