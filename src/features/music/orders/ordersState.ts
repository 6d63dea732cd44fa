import { createOwnedStore, type OwnedStore } from "../../../frame/ownedStore";
import { createLatestOnly } from "../../../lib/latestOnly";
import type { ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { invalidateMusicDiscovery } from "../../ai/shared/discovery/musicDiscovery";
import type { MusicQuote, MusicTaskInfo } from "../replies/readReply";

interface MusicOrdersState {
  /** The price of the request that `key` names. */
  quote: (MusicQuote & { key: string }) | null;
  quoting: boolean;
  creating: boolean;
  /** The recording is on its way, before anything is paid. */
  uploading: boolean;
  /** What is missing in the form. */
  formError: string;
  notice: string;
  /** The order whose end is awaited. */
  pendingOrder: MusicTaskInfo | null;
  /** The last one that was placed here; the library shows it first. */
  focusedOrderId: string;
  /** As far as the phone knows it. */
  focusedTitle: string;
  /** Epoch ms. */
  focusedStartedAt: number;
  /** The order whose card is open. */
  expandedOrder: string;
  /** The order that the person asks about now. */
  checkingOrder: string;
}

/** Whose orders these are, and what they bring up to date. */
export interface MusicOrdersOwner {
  scope: AccountScope;
  discoveryScope: string;
  showLibrary: () => void;
}

export interface MusicOrdersStore extends OwnedStore<MusicOrdersState> {
  /** The studio is still shown, to the same person. */
  isStillHere: () => boolean;
  showNotice: (text: string) => void;
  /** What was to be ordered has changed: its price no longer holds, nor what was said of it. */
  invalidateQuote: () => void;
  /** Gives a test that says later whether the request is still the same. */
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
      // A price that is still on its way is for the request before.
      store.update({ quote: null, quoting: false, formError: "", notice: "" });
    },
    watchRequest: requests.join,
  };
}

/** The list of orders, after whatever may have changed it. Balance and points follow the operations by themselves. */
export async function bringUpToDate(
  { discoveryScope }: MusicOrdersOwner,
  loadHistory: LoadHistory,
): Promise<void> {
  // A list that was asked for before would not know of it.
  invalidateMusicDiscovery(discoveryScope, "cover-history");
  await loadHistory({ silent: true });
}
