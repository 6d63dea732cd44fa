import { useEffect, useRef } from "react";
import { useAppInFront } from "../../../frame/useAppInFront";
import type { AccountScope } from "../../../services/session/accountScope";
import type { AssistantOrder } from "../engine";

interface RecoveryOptions {
  order: Pick<AssistantOrder, "orderId" | "status" | "stage"> | null;
  scope: AccountScope;
  /** Asks the server about the order. The same function every time. */
  check: () => Promise<void>;
  /** Empty while no other work of the assistant runs. */
  busy: string;
}

/** The waits before the checks of an order, for as long as it stays at one stage. */
const DELAYS_MS = [15_000, 60_000, 110_000];

/** Asks a few times by itself how an order stands that is being carried out, while the person sees the app. */
export function useAiMusicAssistantRecovery({ order, scope, check, busy }: RecoveryOptions): void {
  const isInFront = useAppInFront();
  /** Every check ends what runs here, because it makes the assistant busy: the count has to outlive that. */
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
