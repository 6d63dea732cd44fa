/*
 * Joins the parts of the digital store and binds them to React. One shared state is handed to
 * shopping, own orders and paying; paying also uses the own orders, so those are created before
 * it. The hook returns state and actions as one flat object.
 */
import { useApp } from "../../../../frame/AppContext";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { text } from "../../../../lib/text";
import { getAccountScope } from "../../../../services/session/accountScope";
import { createOwnOrders } from "./ownOrders";
import { createStorePaying } from "./paying";
import { createStoreShopping } from "./shopping";
import { createStoreState, type OzmoOwner } from "./storeState";

export type OzmoStoreBinding = ReturnType<typeof useOzmoStore>;

/** The state and the actions of the digital store. Another account or region gets a new store. */
export function useOzmoStore() {
  const { userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  const region = text(userInfo?.region);
  const [state, actions] = useOwnedStore(`${scope}:${region}`, () => createOzmoStore({ scope, region }));
  return { ...state, ...actions };
}

export function createOzmoStore(owner: OzmoOwner) {
  const store = createStoreState();
  const shopping = createStoreShopping(store, owner);
  const ownOrders = createOwnOrders(store, owner);
  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    // The state is opened before the load, which captures it as it starts. The load isn't awaited,
    // so the closer is returned at once.
    open() {
      const close = store.open();
      void shopping.load();
      return close;
    },
    ...shopping,
    ...ownOrders,
    ...createStorePaying(store, owner, ownOrders),
  };
}
