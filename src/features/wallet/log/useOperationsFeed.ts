/*
 * Gives a screen the operations of one account together with flags for the work in progress. The
 * rows live in the ledger and arrive through useSyncExternalStore, while the flags live in local
 * state beside the binding they belong to. A change of account replaces binding and flags
 * together, and work that ends later is matched against the binding before it may touch a flag.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import type { UserInfo } from "../../../services/account/userInfo";
import {
  ensureOperationsForUser,
  getOperationsScope,
  getOperationsSnapshotForUser,
  loadMoreOperationsForUser,
  refreshOperationsForUser,
  refreshSingleOperationForUser,
  subscribeOperationsForUser,
  type OperationRecord,
  type OperationsSnapshot,
} from "../../../services/operations/ledger";

export interface OperationsFeed extends OperationsSnapshot {
  /** True until the screen's first load has ended. */
  initialLoading: boolean;
  refreshing: boolean;
  loadingMore: boolean;
  refresh: () => Promise<OperationsSnapshot>;
  /**
   * Resolves to the snapshot already held if a page is loading or there are no more.
   */
  loadMore: (isSearch?: boolean) => Promise<OperationsSnapshot>;
  refreshItem: (operation: OperationRecord) => Promise<OperationRecord>;
}

/** Connects a screen to the operations of one account. It is replaced only when the account changes. */
interface Binding {
  user: UserInfo | null;
  scope: string;
  subscribe: (onChange: () => void) => () => void;
  getSnapshot: () => OperationsSnapshot;
}

/**
 * The flags and their binding share one state, so they can't be out of step for a frame.
 */
interface Work {
  binding: Binding;
  initialLoading: boolean;
  refreshing: boolean;
  loadingMore: boolean;
}

/**
 * Compared first, to spare working out the scope on each render. The balance is left out, so a
 * sale doesn't rebind the screen.
 */
const ACCOUNT_FIELDS = ["unique_id", "id", "user_id", "phone"] as const;

function isOtherAccount({ user, scope }: Binding, next: UserInfo | null): boolean {
  const hasSameFields =
    Boolean(user) === Boolean(next) && ACCOUNT_FIELDS.every((field) => user?.[field] === next?.[field]);
  // Differing fields alone are not enough: if the scope is the same, the binding stays, together
  // with its loaded rows.
  return !hasSameFields && getOperationsScope(next) !== scope;
}

/**
 * Reads the ledger at once, so an account whose operations are already known starts without a
 * loading state.
 */
function bind(user: UserInfo | null): Work {
  const getSnapshot = () => getOperationsSnapshotForUser(user);
  const { loaded, initialized } = getSnapshot();
  return {
    binding: {
      user,
      scope: getOperationsScope(user),
      // These functions are made once per binding. A new subscribe function on each render would
      // make React unsubscribe and subscribe again each time.
      subscribe: (onChange) => subscribeOperationsForUser(user, onChange),
      getSnapshot,
    },
    initialLoading: !(loaded && initialized),
    refreshing: false,
    loadingMore: false,
  };
}

/** Ignores the end of work that was started for the previous account. */
const withChange =
  (binding: Binding, change: Partial<Work>) =>
  (current: Work): Work =>
    current.binding === binding ? { ...current, ...change } : current;

/** Binds a screen to the operations of the signed-in account. */
export function useOperationsFeed(userInfo: UserInfo | null): OperationsFeed {
  const [latestWork, setWork] = useState(() => bind(userInfo));
  let work = latestWork;
  if (isOtherAccount(work.binding, userInfo)) {
    // Set during rendering, so that no frame shows the previous account's operations.
    work = bind(userInfo);
    // React renders again at once. The new binding has the scope of this user, so the condition is
    // false then and the loop ends.
    setWork(work);
  }
  const { binding, initialLoading, refreshing, loadingMore } = work;
  const snapshot = useSyncExternalStore(binding.subscribe, binding.getSnapshot);

  useEffect(() => {
    const endFirstLoad = () => setWork(withChange(binding, { initialLoading: false }));
    // A failed load ends the loading state too, or the screen would wait forever. The error is not
    // reported here.
    ensureOperationsForUser(binding.user).then(endFirstLoad, endFirstLoad);
  }, [binding]);

  return {
    ...snapshot,
    initialLoading,
    refreshing,
    loadingMore,
    refresh: () => {
      setWork(withChange(binding, { refreshing: true }));
      // finally clears the flag in both outcomes and still passes a rejection on to the caller.
      return refreshOperationsForUser(binding.user).finally(() =>
        setWork(withChange(binding, { refreshing: false })),
      );
    },
    loadMore: async (isSearch) => {
      // Both values are those of the render that made this function, so a caller that keeps it can
      // load several pages in a row without being stopped by its own flag.
      if (loadingMore || !snapshot.hasMore) return snapshot;
      setWork(withChange(binding, { loadingMore: true }));
      return loadMoreOperationsForUser(binding.user, isSearch).finally(() =>
        setWork(withChange(binding, { loadingMore: false })),
      );
    },
    refreshItem: (operation) => refreshSingleOperationForUser(binding.user, operation),
  };
}
