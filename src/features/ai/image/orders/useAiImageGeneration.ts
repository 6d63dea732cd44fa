import { useOwnedStore } from "../../../../frame/ownedStore";
import { useAiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { inputKeyOf, type AiImageInput } from "../request/imageRequest";
import { createFollowing } from "./following";
import { isImageOrder, isImageResult } from "./imageRecords";
import { createImageOrdersStore, type ImageOrdersOwner } from "./ordersState";
import { createPlacing, findPending } from "./placing";

export type AiImageGeneration = ReturnType<typeof useAiImageGeneration>;

/** The image orders of the signed-in account, and the one that the person is about to place. */
export function useAiImageGeneration(input: AiImageInput, onReady: () => void) {
  const library = useAiResultLibrary("image");
  const [{ quote, busy, notice }, orders] = useOwnedStore(library.scope, () =>
    createImageOrders({ scope: library.scope, library, onReady }),
  );
  const inputKey = inputKeyOf(input);
  return {
    library,
    results: library.items.filter(isImageResult),
    orders: library.items.filter(isImageOrder),
    quote: quote?.inputKey === inputKey ? quote : null,
    pendingInput: findPending(library.items, inputKey) ?? null,
    busy,
    notice,
    showNotice: orders.showNotice,
    submit: () => void orders.submit(input),
    checkLastOrder: orders.checkLastOrder,
    restoreHistory: orders.restoreHistory,
    askAboutOpenOrders: () => void orders.askAboutOpenOrders(),
  };
}

export function createImageOrders(owner: ImageOrdersOwner) {
  const store = createImageOrdersStore();
  const following = createFollowing(store, owner);
  const { submit } = createPlacing(store, owner, following);
  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open: store.open,
    showNotice: store.showNotice,
    submit,
    checkLastOrder: following.checkLastOrder,
    restoreHistory: following.restoreHistory,
    askAboutOpenOrders: following.askAboutOpenOrders,
  };
}
