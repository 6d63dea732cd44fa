import { serverTime } from "../../../../lib/dates";
import { closeOpenOrder } from "../../../../services/openOrders";
import type { ReplyEnvelope } from "../../../../services/replies";
import { presentMoment } from "../../../../services/serverClock";
import type { AssistantStore } from "./assistantStore";
import { type SentOrder, storeReference } from "./orderReference";

/** How long the server may take to make an order. */
const AUTHORIZATION_MS = 600_000;
/** The phone's clock and the server's differ. */
const CLOCK_ROOM_MS = 10_000;

/** What becomes of an order that the server doesn't have, or may not have. */
export function createMissingOrders(store: AssistantStore) {
  const { snapshot, update, isStillHere, library } = store;

  /** There is no such order on the server. Shown again is `before`, unless the song has to tell of it. */
  async function forget(order: SentOrder, before: SentOrder | null = null): Promise<void> {
    await closeOpenOrder(library.scope, order.orderId);
    const ended = { ...order, status: "not_created" } as const;
    await storeReference(library, ended).catch(() => undefined);
    if (!isStillHere() || snapshot().order?.orderId !== order.orderId) return;
    update({ order: store.isRead() ? before : ended });
  }

  /** The server may not have it: nothing waits for it any more. */
  function doubt({ orderId }: SentOrder): void {
    const { order } = snapshot();
    if (isStillHere() && order?.orderId === orderId) update({ order: { ...order, isUnconfirmed: true } });
  }

  /** True for an order that was asked about and that the server will not make any more. */
  async function dropMissing(reply: ReplyEnvelope, known: SentOrder): Promise<boolean> {
    if (reply.orderNotFound !== true) return false;
    if (!isOverdue(known)) {
      doubt(known);
      return false;
    }
    await forget(known);
    if (isStillHere()) update({ notice: "لم يُنشأ طلب المساعد. يمكنك التجهيز من جديد." });
    return true;
  }

  return { forget, doubt, dropMissing };
}

/**
 * An order that the server does not know by then will not be made any more. The later deadline counts: `createdAt` is by
 * the phone's clock, which may be wrong.
 */
function isOverdue({ authorizationExpiresAt, createdAt }: SentOrder): boolean {
  const created = serverTime(createdAt);
  const deadline = Math.max(serverTime(authorizationExpiresAt), created && created + AUTHORIZATION_MS);
  return deadline > 0 && presentMoment().getTime() > deadline + CLOCK_ROOM_MS;
}
