/*
 * Joins the form, the source recording and the state of the current order into one object for the
 * studio screen. On each render the hook builds a draft from the form and the recording, and the
 * callbacks that ask for a price and place the order both take that draft. Effects watch open
 * orders and react to refused recordings. The store behind them combines three parts, in which
 * placing an order builds on following one.
 */
import { useEffect } from "react";
import { useApp } from "../../../frame/AppContext";
import { useOwnedStore } from "../../../frame/ownedStore";
import { useAppInFront } from "../../../frame/useAppInFront";
import { text } from "../../../lib/text";
import type { ReplyEnvelope } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { orderedWork } from "../../ai/shared/orderedWork";
import { useAiMusicCoverData } from "../discovery/useAiMusicCoverData";
import { useAiMusicCoverForm } from "../form/useAiMusicCoverForm";
import { resultsOf } from "../library/libraryOrders";
import type { MusicOrder } from "../replies/musicOrders";
import type { MusicTaskInfo } from "../replies/readReply";
import { isRecordingRefused } from "../source/librarySources";
import type { MusicSourceAudio } from "../source/musicSource";
import { useAiMusicSource } from "../source/useAiMusicSource";
import { createSongFollowing } from "./followSongs";
import { closeListedOrders } from "./openMusicOrders";
import { bringUpToDate, createMusicOrdersStore, type MusicOrdersOwner } from "./ordersState";
import { describeSong } from "./describeSong";
import { createSongPlacing, orderKeyOf, type MusicDraftOrder } from "./placeSong";

interface StudioOptions {
  isLibraryShown: boolean;
  showLibrary: () => void;
}

export type MusicStudioOrders = ReturnType<typeof useMusicStudioOrders>;

/**
 * Everything that an order of the studio needs: the catalogue, the form, the source recording, the price, the order and
 * its state. The screen uses this hook once and passes its parts to the panels.
 */
export function useMusicStudioOrders({ isLibraryShown, showLibrary }: StudioOptions) {
  const { userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  // A change of region gives a new key, just as a change of account does. Lower-casing makes "SA"
  // and "sa" the same key.
  const discoveryScope = `${scope}:region:${text(userInfo?.region).toLowerCase()}`;
  const [state, orders] = useOwnedStore(discoveryScope, () =>
    createMusicOrders({ scope, discoveryScope, showLibrary }),
  );
  const { invalidateQuote, showNotice } = orders;

  const data = useAiMusicCoverData({ discoveryScope, historyActive: isLibraryShown });
  const { catalog, history, loadHistory } = data;
  const form = useAiMusicCoverForm({ catalog, invalidateQuote, accountScope: scope });
  // The form has to exist first, because the source reports a changed recording to it. The form
  // gets the recording back as an argument of `requestPayload` and `validate`, which avoids a
  // circle between the two hooks.
  const source = useAiMusicSource({
    scope,
    catalog,
    disabled: state.creating,
    invalidateQuote,
    onChange: form.changeRecording,
    onNotice: showNotice,
  });

  const request = form.requestPayload(source.audio);
  const draft: MusicDraftOrder = {
    request,
    description: describeSong(request, {
      audio: source.audio,
      template: form.values.composition.origin,
      catalog,
    }),
    paymentMethod: catalog?.paymentRouting === "points_then_wallet_v1" ? "auto" : "wallet",
    problem: form.validate(source.audio),
    isOffered:
      (form.values.studioOperation === "generate" ? catalog?.composition : catalog)?.enabled === true,
    source,
    loadHistory,
  };

  // `state.notice` isn't read here, but it must stay a dependency: a notice that arrives while the
  // library is already shown has to run this again.
  useEffect(() => {
    if (isLibraryShown) orders.noteLibraryShown();
  }, [isLibraryShown, state.notice, orders]);

  // The hook stands first so that it's called on every render. After `isLibraryShown &&` it would
  // be skipped while the library is hidden, which breaks React's rule on hooks.
  const isWatching = useAppInFront() && isLibraryShown;
  // Joined into one string because effects compare dependencies by identity: a new array with the
  // same ids would restart the watch on every render. The ids "o1" and "o2" become "o1 o2" and are
  // split again below, so an id must not contain a space.
  const openOrders = openOrderIds(state.pendingOrder, history).join(" ");
  // What `watch` returns serves as the effect's cleanup. The check for an empty string is needed,
  // since splitting it would give one empty id instead of none.
  useEffect(
    () => (isWatching && openOrders ? orders.watch(openOrders.split(" "), loadHistory) : undefined),
    [isWatching, openOrders, orders, loadHistory],
  );

  useEffect(() => {
    if (isWatching) void closeListedOrders(scope, resultsOf(history));
  }, [isWatching, scope, history]);

  const isRefused = source.audio?.kind === "generated" && isRecordingRefused(source.audio, history);
  // Without a dependency list this runs after every render, so the notice stops repeating only
  // once `source.audio` is no longer the refused recording.
  useEffect(() => {
    if (!isRefused) return;
    source.clearAudio();
    showNotice("المقطع المرجعي مرفوض بسبب حقوق النشر. اختر تسجيلًا آخر.");
  });

  // `quote` must stay below `...state`: the later key wins, and the state's own quote may belong
  // to an earlier form.
  return {
    accountScope: scope,
    discoveryScope,
    paymentMethod: draft.paymentMethod,
    ...state,
    /** Null if the form has changed since it was priced. */
    quote: state.quote?.key === orderKeyOf(draft) ? state.quote : null,
    /** What the price is for. */
    work: orderedWork(draft.description),
    /** The server accepts orders like the one in the form. */
    isOffered: draft.isOffered,
    data,
    form,
    source,
    showNotice,
    requestQuote: () => void orders.requestQuote(draft),
    createCover: () => void orders.createCover(draft),
    onExpand: orders.expand,
    onCheck: (order: Pick<MusicOrder, "orderId" | "taskId">) => void orders.check(order, loadHistory),

    /** A song tool's order was accepted. `audio` is the recording that was uploaded for it. */
    onSubmitted: (reply: ReplyEnvelope, audio: MusicSourceAudio | null = null) =>
      orders.follow(reply, audio, { source }),
    /** A paid order was sent, so the list may have changed. */
    onReconcile: () => orders.reconcile(loadHistory),
  };
}

/** Includes orders that were placed before the studio was opened. */
function openOrderIds(placed: MusicTaskInfo | null, history: readonly MusicOrder[]): string[] {
  // A missing order or an empty id becomes an empty list and disappears. With o1 just placed and a
  // history of o1 pending, o2 completed and o3 pending, the result is o1, o3.
  const open = [placed, ...history.filter(({ status }) => status === "pending")];
  return [...new Set(open.flatMap((order) => order?.orderId || []))];
}

export function createMusicOrders(owner: MusicOrdersOwner) {
  const store = createMusicOrdersStore();
  const following = createSongFollowing(store, owner);
  const placing = createSongPlacing(store, owner, following);
  return {
    snapshot: store.snapshot,
    subscribe: store.subscribe,
    // The unsent order is looked up without waiting, so that the caller gets the closing function
    // at once.
    open() {
      const close = store.open();
      void placing.showUnsent();
      return close;
    },
    showNotice: store.showNotice,
    invalidateQuote: store.invalidateQuote,
    expand: (expandedOrder: string) => store.update({ expandedOrder }),
    reconcile: (loadHistory: Parameters<typeof bringUpToDate>[1]) => bringUpToDate(owner, loadHistory),
    ...following,
    ...placing,
  };
}
