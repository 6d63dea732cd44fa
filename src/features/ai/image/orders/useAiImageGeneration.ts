/*
 * Connects the image form to the signed-in account's orders and finished pictures. One store per
 * library scope holds the quote, the notice and the busy state; placing an order and following it
 * both work on that store. The hook compares this state with the key of the input now in the form,
 * so a quote for another input is hidden and a notice about another order gets that order's name.
 */
import { useEffect } from "react";
import { toldApart } from "../../../../frame/describeOrder";
import { useOrdersUnderWay } from "../../../../frame/ordersUnderWay";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { useAiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { withOrderName } from "../../shared/orderName";
import { inputKeyOf, type AiImageInput } from "../request/imageRequest";
import { createPictureFollowing } from "./followPictures";
import { imageSummary } from "./imageDescription";
import { IMAGE_SERVICE, isImageOrder, isImageResult, isUnderWay } from "./imageRecords";
import { createImageOrdersStore, type ImageOrdersOwner } from "./ordersState";
import { createPicturePlacing, findPending } from "./placePicture";

export type AiImageGeneration = ReturnType<typeof useAiImageGeneration>;

/** The image orders of the signed-in account, and the one in the form. */
export function useAiImageGeneration(input: AiImageInput, onReady: () => void) {
  const library = useAiResultLibrary("image");
  const [{ quote, busy, notice, noticeOrder, listing }, orders] = useOwnedStore(library.scope, () =>
    createImageOrders({ scope: library.scope, library, onReady }),
  );
  const sentIds = useOrdersUnderWay(library.scope, IMAGE_SERVICE);
  const inputKey = inputKeyOf(input);
  // Null, not undefined, has to stand for "no pending order": `isUnconfirmed` tests with `!==
  // null`, which undefined would pass.
  const pendingInput = findPending(library.items, inputKey, sentIds) ?? null;
  // The effect does nothing but hand over its cleanup. Waiting therefore stops when the input's
  // key changes, when the store is replaced and when the screen closes. A space typed after the
  // prompt doesn't stop it, because the key holds the trimmed prompt.
  useEffect(() => orders.stopWaiting, [orders, inputKey]);
  return {
    library,
    results: library.items.filter(isImageResult),
    orders: library.items.filter(isImageOrder),
    quote: quote?.inputKey === inputKey ? quote : null,
    pendingInput,
    /** It isn't known whether the order for exactly this input was carried out. */
    isUnconfirmed: pendingInput !== null && !isUnderWay(pendingInput, sentIds),
    sentIds,
    busy,
    notice:
      noticeOrder && noticeOrder.request.inputKey !== inputKey
        ? withOrderName(toldApart(noticeOrder.summary, [imageSummary(input)]).what, notice)
        : notice,
    listing,
    showNotice: orders.showNotice,
    submit: () => void orders.submit(input),
    checkLastOrder: orders.checkLastOrder,
    restoreHistory: orders.restoreHistory,
    bringUpToDate: () => void orders.bringUpToDate(),
    leaveLibrary: orders.leaveLibrary,
  };
}

export function createImageOrders(owner: ImageOrdersOwner) {
  const store = createImageOrdersStore();
  // Must be created before the placing part, which receives it. Both get the same store and owner.
  const following = createPictureFollowing(store, owner);
  const { submit } = createPicturePlacing(store, owner, following);
  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    open: store.open,
    showNotice: store.showNotice,
    stopWaiting: store.wait.stop,
    submit,
    checkLastOrder: following.checkLastOrder,
    restoreHistory: following.restoreHistory,
    bringUpToDate: following.bringUpToDate,
    leaveLibrary: following.leaveLibrary,
  };
}
