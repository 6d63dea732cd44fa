import { serverTime } from "../../../../lib/dates";
import { closeOpenOrder } from "../../../../services/openOrders";
import type { ReplyEnvelope } from "../../../../services/replies";
import { correctedNow } from "../../../../services/serverClock";
import type { AssistantStore } from "./assistantStore";
import { type SentOrder, storeReference } from "./orderReference";

/** How long the server may take to create an order. */
const AUTHORIZATION_MS = 600_000;
/** Allows for a difference between the phone's clock and the server's. */
const CLOCK_ROOM_MS = 10_000;

/**
 * For an order that the server doesn't have. If the assistant's sheet is open, `before` is shown again. Otherwise the
 * song shows that the order wasn't created.
 */
export async function forgetOrder(
  store: AssistantStore,
  order: SentOrder,
  before: SentOrder | null = null,
): Promise<void> {
  const { library, snapshot } = store;
  await closeOpenOrder(library.scope, order.orderId);
  const ended = { ...order, status: "not_created" } as const;
  await storeReference(library, ended).catch(() => undefined);
  if (!store.isStillHere() || snapshot().order?.orderId !== order.orderId) return;
  store.update({ order: store.isRead() ? before : ended });
}

/** The server may not have the order, so no song waits for it. */
export function markUnconfirmed(
  { snapshot, update, isStillHere }: AssistantStore,
  { orderId }: SentOrder,
): void {
  const { order } = snapshot();
  if (isStillHere() && order?.orderId === orderId) update({ order: { ...order, isUnconfirmed: true } });
}

/** Returns true if the server says that it doesn't have the order, and won't create it any more. */
export async function dropMissing(
  store: AssistantStore,
  reply: ReplyEnvelope,
  known: SentOrder,
): Promise<boolean> {
  if (reply.orderNotFound !== true) return false;
  if (!isOverdue(known)) {
    markUnconfirmed(store, known);
    return false;
  }
  await forgetOrder(store, known);
  if (store.isStillHere()) store.update({ notice: "لم يُنشأ طلب المساعد. يمكنك التجهيز من جديد." });
  return true;
}

/**
 * If the server doesn't have the order after its deadline, it won't create it any more. The later deadline counts, as
 * `createdAt` is by the phone's clock, which may be wrong.
 */
function isOverdue({ authorizationExpiresAt, createdAt }: SentOrder): boolean {
  const created = serverTime(createdAt);
  const deadline = Math.max(serverTime(authorizationExpiresAt), created && created + AUTHORIZATION_MS);
  return deadline > 0 && correctedNow().getTime() > deadline + CLOCK_ROOM_MS;
}
