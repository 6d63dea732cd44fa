/*
 * Holds the state behind the points panel in one store: the catalogue, the dialog's visibility and
 * a copy of the controller's purchase state. The controller publishes into the store and asks for
 * a reload when a purchase completes or the packages are out of date. Payments reported from
 * elsewhere clear the catalogue. Call open() on mount and the function it returns on unmount;
 * show() and hide() affect just the dialog between those two.
 */
import { createOwnedStore } from "../../../frame/ownedStore";
import { createLatestOnly } from "../../../lib/latestOnly";
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { subscribeOperationsMutations } from "../../../services/operations/mutations";
import { isPersistentAccountScope, type AccountScope } from "../../../services/session/accountScope";
import {
  invalidateMusicDiscovery,
  isMusicDiscoveryFresh,
  loadMusicDiscovery,
  readMusicDiscovery,
} from "../../ai/shared/discovery/musicDiscovery";
import { createPointsController, FIRST_STATE, type MusicPointsState } from "./pointsController";
import { readPointsCatalog, type MusicPointsCatalog } from "./pointsReplies";
import { pointsRequestId } from "./pointsRequestId";

interface PointsStudioState {
  /**
   * Written by the controller's publish, so change it through the controller.
   */
  purchase: MusicPointsState;
  /**
   * Null during a load, after a failed one and after a payment, so that nothing can be bought at
   * an old price.
   */
  catalog: MusicPointsCatalog | null;
  loading: boolean;
  /** Why the catalogue couldn't be loaded, or an empty text. */
  loadError: string;
  /** True while the purchase dialog is open. */
  open: boolean;
  /** Something was paid after the catalogue was loaded, so its balance is out of date. */
  hasPaidSince: boolean;
}

/**
 * Five minutes. show() loads again once the cached reply is older.
 */
const CATALOG_LIFETIME_MS = 300_000;
const PAYING_CATEGORIES = ["wallet", "ai_music", "ai_music_assistant"];

/** The music points of an account while the studio is mounted: the packages and the purchase. */
export function createMusicPoints(scope: AccountScope, discoveryScope: string) {
  // The controller itself starts in "loading" and ignores preview() until restore() has reached
  // "form".
  const store = createOwnedStore<PointsStudioState>({
    purchase: { ...FIRST_STATE, phase: "form" },
    catalog: cachedCatalog(discoveryScope),
    loading: false,
    loadError: "",
    open: false,
    hasPaidSince: false,
  });
  const { snapshot, update } = store;
  const isHere = store.capture();
  const isCurrent = () => isPersistentAccountScope(scope) && isHere();
  const latestLoad = createLatestOnly();

  async function reload(): Promise<void> {
    if (snapshot().loading || !isCurrent()) return;
    const isLatest = latestLoad.start();
    // A load that was overtaken must not write anything, not even loading: false, which could end
    // the display of a newer load.
    const counts = () => isLatest() && isCurrent();
    update({ loading: true, loadError: "", catalog: null });
    invalidateMusicDiscovery(discoveryScope, "points");
    try {
      const load = () => API.musicPoints("catalog");
      const reply = await loadMusicDiscovery(discoveryScope, "points", load, { force: true });
      // Cleared on success alone, so the balance stays marked as old after a failed load.
      if (counts()) update({ catalog: readPointsCatalog(reply), hasPaidSince: false });
    } catch {
      if (counts()) update({ loadError: "تعذّر تحديث باقات النقاط. أعد المحاولة." });
    } finally {
      if (counts()) update({ loading: false });
    }
  }

  const controller = createPointsController({
    scope,
    storage,
    isCurrent,
    randomId: pointsRequestId,
    api: API,
    publish(purchase) {
      update({ purchase });
      // After a failed purchase, the packages have to be loaded again.
      const { open, catalog } = snapshot();
      // When an unexecuted purchase returns to "form", busy is still true, so the reload waits for
      // the next publish with busy false. A failed reload doesn't publish, so this can't repeat
      // endlessly.
      if (open && !catalog && purchase.phase === "form" && !purchase.busy) void reload();
    },
    onCatalogStale: reload,
    onComplete: reload,
  });

  function noteOperation({ category }: { category: string }): void {
    if (!PAYING_CATEGORIES.includes(category) || !isCurrent()) return;
    invalidateMusicDiscovery(discoveryScope, "points");
    // The reply to a running load may have the balance from before the payment.
    latestLoad.start();
    // The overtaken load no longer resets loading. If it stayed true, reload() would return at its
    // first line from then on.
    update({ catalog: null, hasPaidSince: true, loading: false });
  }

  return {
    snapshot,
    subscribe: store.subscribe,
    // The returned function undoes the steps in reverse. A closed controller stays closed, so a
    // later mount needs a new object from createMusicPoints.
    open() {
      const close = store.open();
      const stopListening = subscribeOperationsMutations(noteOperation);
      // Other controller actions are ignored until this ends, so no purchase can start before a
      // stored one was looked for.
      void controller.restore();
      return () => {
        stopListening();
        controller.close();
        close();
      };
    },
    controller,
    reload: () => void reload(),
    show(): void {
      update({ open: true });
      const isFresh = isMusicDiscoveryFresh(discoveryScope, "points", CATALOG_LIFETIME_MS);
      if (isFresh) update({ catalog: cachedCatalog(discoveryScope) });
      else void reload();
    },
    // A running purchase goes on, and its outcome is kept in the store.
    hide: () => update({ open: false }),
  };
}

/**
 * Doesn't check the age of the reply; show() does that before it relies on it.
 */
function cachedCatalog(discoveryScope: string): MusicPointsCatalog | null {
  const reply = readMusicDiscovery(discoveryScope, "points");
  return reply && readPointsCatalog(reply);
}
