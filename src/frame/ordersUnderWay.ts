import { useSyncExternalStore } from "react";
import { createStore } from "../lib/store";
import type { OpenOrder } from "../services/openOrders";
import type { PaidServiceName } from "../services/paidServices";
import type { AccountScope } from "../services/session/accountScope";

/*
 * The orders that are being prepared or sent, also after their screen was closed. payOnce notes them. If the server
 * doesn't know such an order, that proves nothing: the request may still be on its way.
 */

interface OrderUnderWay extends Pick<OpenOrder, "service" | "id"> {
  scope: AccountScope;
}

const store = createStore<{ orders: readonly OrderUnderWay[] }>({ orders: [] });

/** Returns the function to call once the reply has come, or once the order isn't sent after all. */
export function noteOrderUnderWay(scope: AccountScope, { service, id }: OpenOrder): () => void {
  const order = { scope, service, id };
  store.update({ orders: [...store.snapshot().orders, order] });
  return () => store.update({ orders: store.snapshot().orders.filter((other) => other !== order) });
}

/** The ids of the account's orders of one service that are under way. */
export const ordersUnderWay = (scope: AccountScope, service: PaidServiceName): string[] =>
  idsAmong(store.snapshot().orders, scope, service);

export function useOrdersUnderWay(scope: AccountScope, service: PaidServiceName): string[] {
  return idsAmong(useSyncExternalStore(store.subscribe, store.snapshot).orders, scope, service);
}

const idsAmong = (
  orders: readonly OrderUnderWay[],
  scope: AccountScope,
  service: PaidServiceName,
): string[] =>
  orders.filter((order) => order.scope === scope && order.service === service).map(({ id }) => id);
