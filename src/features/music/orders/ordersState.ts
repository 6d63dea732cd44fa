import { createOwnedStore, type OwnedStore } from "../../../frame/ownedStore";
import { createLatestOnly } from "../../../lib/latestOnly";
import type { ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { invalidateMusicDiscovery } from "../../ai/shared/discovery/musicDiscovery";
import type { MusicQuote, MusicTaskInfo } from "../replies/readReply";

interface MusicOrdersState {
  /** A price, with the key of the request for which it is valid. */
  quote: (MusicQuote & { key: string }) | null;
  quoting: boolean;
  creating: boolean;
  /** The recording is being uploaded. Nothing has been paid yet. */
  uploading: boolean;
  /** Why the form can't be priced or ordered. */
  formError: string;
  notice: string;
  /** The accepted order that is followed. */
  pendingOrder: MusicTaskInfo | null;
  /** The last order of this screen. The library lists it first. */
  focusedOrderId: string;
  /** The title that the phone knows; may be empty. */
  focusedTitle: string;
  /** Epoch ms. */
  focusedStartedAt: number;
  /** The order whose card is open. */
  expandedOrder: string;
  /** The order that the user is checking. */
  checkingOrder: string;
}

/** The account whose orders these are, and how the library is opened. */
export interface MusicOrdersOwner {
  scope: AccountScope;
  discoveryScope: string;
  showLibrary: () => void;
}

export interface MusicOrdersStore extends OwnedStore<MusicOrdersState> {
  /** The studio is still mounted, and the same account is signed in. */
  isStillHere: () => boolean;
  showNotice: (text: string) => void;
  /** The form has changed, so its price and all messages about it are removed. */
  invalidateQuote: () => void;
  /** Returns a function that returns true while the form is unchanged. */
  watchRequest: () => () => boolean;
}

export type LoadHistory = (options: { silent: true }) => Promise<ReplyEnvelope | null>;

export function createMusicOrdersStore(): MusicOrdersStore {
  const store = createOwnedStore<MusicOrdersState>({
    quote: null,
    quoting: false,
    creating: false,
    uploading: false,
    formError: "",
    notice: "",
    pendingOrder: null,
    focusedOrderId: "",
    focusedTitle: "",
    focusedStartedAt: 0,
    expandedOrder: "",
    checkingOrder: "",
  });
  const requests = createLatestOnly();
  return {
    ...store,
    isStillHere: store.capture(),
    showNotice: (notice) => store.update({ notice }),
    invalidateQuote() {
      requests.start();
      // A price that is still loading is for the previous request.
      store.update({ quote: null, quoting: false, formError: "", notice: "" });
    },
    watchRequest: requests.join,
  };
}

/** Loads the list of orders again. Balance and points update by themselves after each operation. */
export async function bringUpToDate(
  { discoveryScope }: MusicOrdersOwner,
  loadHistory: LoadHistory,
): Promise<void> {
  // A cached list wouldn't have the change.
  invalidateMusicDiscovery(discoveryScope, "cover-history");
  await loadHistory({ silent: true });
}
