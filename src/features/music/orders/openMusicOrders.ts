import { closeShownOrder, keepOpenOrder, type OpenOrder, readOpenOrders } from "../../../services/openOrders";
import type { PaidServiceName } from "../../../services/paidServices";
import type { AccountScope } from "../../../services/session/accountScope";
import type { MusicOrder } from "../replies/musicOrders";
import type { PhoneRecording } from "../source/musicSource";

export const MUSIC_SERVICE: PaidServiceName = "music";

/** An order of the studio. While it is open, the phone stores it. */
export interface MusicOrderRequest {
  /** What is sent, except for the idempotency key. */
  body: object;
  /** The song's title, or the name of its recording; may be empty. */
  title: string;
  /** The recording that was uploaded for it. */
  recording: PhoneRecording | null;
  /** The order's id in the library, once a reply has named it. */
  orderId?: string;
}

type OpenMusicOrder = OpenOrder<MusicOrderRequest>;

/**
 * Stores the order's id in the library. If the agent misses the reply, the order counts as seen once the library lists
 * this id. Never rejects.
 */
export async function noteLibraryId(
  scope: AccountScope,
  order: OpenMusicOrder,
  orderId: string,
): Promise<void> {
  const open = orderId ? await readOpenOrders(scope, MUSIC_SERVICE).catch(() => []) : [];
  // The agent may have resumed the order and seen its outcome before this reply came.
  if (!open.some(({ id }) => id === order.id)) return;
  await keepOpenOrder(scope, { ...order, request: { ...order.request, orderId } }).catch(() => undefined);
}

/** The agent sees these orders in the library, so the app no longer asks about them. */
export const closeListedOrders = (scope: AccountScope, listed: readonly Pick<MusicOrder, "orderId">[]) =>
  closeSeenOrders(scope, ({ request }) =>
    listed.some(({ orderId }) => orderId !== "" && orderId === request.orderId),
  );

/** Closes the open orders whose outcome is on the screen. */
export async function closeSeenOrders(
  scope: AccountScope,
  isSeen: (order: OpenMusicOrder) => boolean,
): Promise<void> {
  const open = await readOpenOrders<MusicOrderRequest>(scope, MUSIC_SERVICE).catch(() => []);
  const seen = open.filter(isSeen);
  await Promise.all(seen.map(({ id }) => closeShownOrder(scope, id)));
}
