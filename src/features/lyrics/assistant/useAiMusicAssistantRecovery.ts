import { useEffect, useRef } from "react";
import { useAppInFront } from "../../../frame/useAppInFront";
import type { AccountScope } from "../../../services/session/accountScope";
import type { AssistantOrder } from "../engine";

interface RecoveryOptions {
  order: Pick<AssistantOrder, "orderId" | "status" | "stage"> | null;
  scope: AccountScope;
  /** Asks the server about the order. Must be the same function on every render. */
  check: () => Promise<void>;
  /** Empty while the assistant is idle. */
  busy: string;
}

/** The delays before the checks of an order. They start again when it reaches another stage. */
const DELAYS_MS = [15_000, 60_000, 110_000];

/** Checks the status of an order in progress a few times, while the app is in front. */
export function useAiMusicAssistantRecovery({ order, scope, check, busy }: RecoveryOptions): void {
  const isInFront = useAppInFront();
  /** The number of checks so far. It outlives the effect, which starts again whenever the assistant was busy. */
  const series = useRef({ key: "", used: 0 });
  const isFollowed = Boolean(order?.orderId) && order?.status === "processing" && isInFront;
  const key = isFollowed ? `${scope}:${order?.orderId}:${order?.stage ?? "unconfirmed"}` : "";

  useEffect(() => {
    if (series.current.key !== key) series.current = { key, used: 0 };
    if (!key || busy) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isOver = false;
    const scheduleNext = () => {
      const delay = DELAYS_MS[series.current.used];
      if (delay === undefined || isOver) return;
      timer = setTimeout(() => {
        series.current.used += 1;
        void check()
          .catch(() => undefined)
          .then(scheduleNext);
      }, delay);
    };
    scheduleNext();
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [key, busy, check]);
}
