import { publicMediaError } from "../../../../files/publicMediaError";
import { createOwnedStore, type OwnedStore } from "../../../../frame/ownedStore";
import type { AccountScope } from "../../../../services/session/accountScope";
import type { ServerListing } from "../../shared/library/serverLists";
import type { AiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { withOrderName } from "../../shared/orderName";
import { createPassingNotice } from "../../shared/passingNotice";
import { createStoppableWait } from "../../shared/stoppableWait";
import type { MediaQuote } from "./executeAiVideoGeneration";
import type { PaidServiceName } from "../../../../services/paidServices";

interface VideoToast {
  message: string;
  type: "info" | "success" | "warning" | "error";
}

interface VideoOrdersState {
  /** The last opened order. Null for the newest one of this phone, empty once it was closed. */
  selectedId: string | null;
  submitting: boolean;
  checking: boolean;
  /** A video is being saved or shared. */
  downloading: boolean;
  /** Waits for the agent's answer. */
  quoteConsent: MediaQuote | null;
  toast: VideoToast | null;
  listing: ServerListing;
}

export interface VideoOrdersOwner {
  scope: AccountScope;
  library: Pick<
    AiResultLibrary,
    "reload" | "remember" | "rememberMany" | "rememberOrder" | "remove" | "pin" | "pinInTurn" | "isCurrent"
  >;
}

export const VIDEO_SERVICE: PaidServiceName = "video";

type Work = "submitting" | "checking" | "downloading";

export interface VideoOrdersStore extends OwnedStore<VideoOrdersState> {
  /** `orderName` is given if something else is in the form by now. */
  showToast: (message: unknown, type?: VideoToast["type"], fallback?: string, orderName?: string) => void;
  /** Waits for replies to requests that pay for nothing. The wait stops as soon as the form changes. */
  wait: ReturnType<typeof createStoppableWait>;
  /** Does nothing while the same kind of work runs. A toast shows the failure. */
  runAlone: (work: Work, task: () => Promise<void>, fallback: string) => Promise<void>;
}

const TOAST_MS = 2800;
const UNREADABLE = "تعذر إكمال الطلب الآن. يمكنك فحص حالته من المكتبة.";

export function createVideoOrdersStore(): VideoOrdersStore {
  const store = createOwnedStore<VideoOrdersState>({
    selectedId: null,
    submitting: false,
    checking: false,
    downloading: false,
    quoteConsent: null,
    toast: null,
    listing: "",
  });
  const isStillHere = store.capture();
  let type: VideoToast["type"] = "info";
  const showPassingToast = createPassingNotice(
    (message) => store.update({ toast: message ? { message, type } : null }),
    TOAST_MS,
  );

  const showToast: VideoOrdersStore["showToast"] = (
    message,
    newType = "info",
    fallback = UNREADABLE,
    orderName = "",
  ) => {
    if (!isStillHere()) return;
    type = newType;
    const toast = publicMediaError(message, fallback);
    showPassingToast(orderName ? withOrderName(orderName, toast) : toast);
  };

  return {
    ...store,
    showToast,
    wait: createStoppableWait(),
    runAlone: (work, task, fallback) =>
      store.during({ [work]: true }, task, (error) => showToast(error, "error", fallback)),
  };
}
