import { createOwnedStore, type OwnedStore } from "../../../../frame/ownedStore";
import { errorText } from "../../../../lib/errors";
import type { OpenOrder } from "../../../../services/openOrders";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { ServerListing } from "../../shared/library/serverLists";
import type { AiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { createPassingNotice } from "../../shared/passingNotice";
import { createStoppableWait } from "../../shared/stoppableWait";
import type { AiImageOrder } from "./imageRecords";
import { sanitizeProviderText, type AiImageQuote } from "./imageReplies";

interface ImageOrdersState {
  /** The last price and the input that it is for. Null once it has expired. */
  quote: (AiImageQuote & { inputKey: string }) | null;
  busy: "" | "price" | "order" | "check" | "restore";
  notice: string;
  /** The order that the notice is about, if it is about one. */
  noticeOrder: OpenOrder<AiImageOrder> | null;
  listing: ServerListing;
}

export interface ImageOrdersOwner {
  scope: AccountScope;
  library: Pick<
    AiResultLibrary,
    | "snapshot"
    | "reload"
    | "remember"
    | "rememberMany"
    | "rememberOrder"
    | "remove"
    | "pinInTurn"
    | "isCurrent"
  >;
  /** Called when the library has a new result. */
  onReady: () => void;
}

export interface ImageOrdersStore extends OwnedStore<ImageOrdersState> {
  /** The studio is still open, and the same user is signed in. */
  isStillHere: () => boolean;
  showNotice: (message: unknown, fallback?: string, order?: OpenOrder<AiImageOrder>) => void;
  /** Waits for replies to requests that pay for nothing. The wait stops as soon as the form changes. */
  wait: ReturnType<typeof createStoppableWait>;
  /** Does nothing while another task runs. A notice shows the failure. */
  runAlone: (busy: ImageOrdersState["busy"], task: () => Promise<void>, fallback?: string) => Promise<void>;
}

const NOTICE_MS = 5000;

export function createImageOrdersStore(): ImageOrdersStore {
  const store = createOwnedStore<ImageOrdersState>({
    quote: null,
    busy: "",
    notice: "",
    noticeOrder: null,
    listing: "",
  });
  const isStillHere = store.capture();
  const showPassingNotice = createPassingNotice((notice) => store.update({ notice }), NOTICE_MS);

  const showNotice: ImageOrdersStore["showNotice"] = (message, fallback, order) => {
    if (!isStillHere()) return;
    store.update({ noticeOrder: order ?? null });
    showPassingNotice(sanitizeProviderText(message, fallback));
  };

  return {
    ...store,
    isStillHere,
    showNotice,
    wait: createStoppableWait(),
    runAlone: (busy, task, fallback) =>
      // The old notice is about something else.
      store.during({ busy, notice: "" }, task, (error) => showNotice(errorText(error, ""), fallback)),
  };
}
