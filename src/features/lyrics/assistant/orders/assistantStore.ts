import { publicMediaError } from "../../../../files/publicMediaError";
import { createOwnedStore, type OwnedStore } from "../../../../frame/ownedStore";
import { errorText } from "../../../../lib/errors";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { closeShownOrder } from "../../../../services/openOrders";
import type { MusicQualityTier } from "../../../ai/shared/controls/MusicQualityChoice";
import { readMusicDiscovery } from "../../../ai/shared/discovery/musicDiscovery";
import { type AssistantOrder, type AssistantResult, assistantRecoveryOrder } from "../../engine";
import { type AssistantInput, inputSignature } from "../request/assistantInput";
import { type AssistantOffer, isAssistantOffered, readAssistantOffer } from "../request/assistantOffer";
import type { AssistantQuote } from "../request/assistantQuote";
import { type ReferenceLibrary, referencesIn, type SentOrder } from "./orderReference";

/** The studio's form, and its function that applies a result. */
export interface AssistantStudio extends Omit<
  AssistantInput,
  "typedInstructions" | "qualityTier" | "textContractVersion"
> {
  /** Puts a checked result into the form. Throws a text for the user. */
  onApply?: (
    result: AssistantResult,
    options?: { acceptedSuggestionIds: readonly string[]; suppressSuggestions: boolean },
  ) => void;
}

export interface AssistantState {
  offer: AssistantOffer;
  availability: "loading" | "ready" | "unavailable" | "error";
  qualityTier: MusicQualityTier;
  typedInstructions: string;
  /** The assistant's sheet is open. An outcome only counts as read while it is. */
  isPanelOpen: boolean;
  /** The user is ordering better lyrics. */
  selected: "lyrics" | null;
  quote: AssistantQuote | null;
  /** The order whose status is shown. If null, the first open one among the phone's references is shown. */
  order: SentOrder | null;
  /** The account's orders that hadn't ended when the list was loaded. Another phone may have placed them. */
  openOrders: readonly SentOrder[];
  /** The last refunded order. */
  lastFailure: AssistantOrder | null;
  /** The last order that was placed here, with its input. */
  draftRun: { orderId: string; inputSignature: string } | null;
  /** The finished order that is being read. */
  reading: { order: SentOrder; inputSignature: string } | null;
  /** Finished orders, newest first. */
  results: readonly SentOrder[];
  resultsState: "loading" | "ready" | "error";
  /** Only one of these runs at a time. */
  busy: "" | "quote" | "create" | "check";
  notice: string;
  /** The user asked for a price too early, so the form says what is missing until it is there. */
  showsProblem: boolean;
}

export interface AssistantStore extends OwnedStore<AssistantState> {
  library: ReferenceLibrary;
  /** The studio of the last render. */
  studio: () => AssistantStudio;
  follow: (studio: AssistantStudio) => void;
  input: () => AssistantInput;
  signature: () => string;
  isOffered: () => boolean;
  shownOrder: () => SentOrder | null;
  /** The order to ask the server about. */
  recoveryOrder: () => SentOrder | null;
  /** The studio is still mounted, and the same user is signed in. */
  isStillHere: () => boolean;
  /** Returns a function that is true until `runAlone` starts another task. */
  captureQuiet: () => () => boolean;
  /** Does nothing while another task runs. An error is shown as a notice. */
  runAlone: (busy: AssistantState["busy"], task: () => Promise<void>) => Promise<void>;
  /** The user can see the sheet now. */
  isRead: () => boolean;
  /** The user has read the order's outcome, so the next order doesn't ask about it. */
  closeRead: (order: SentOrder) => Promise<void>;
}

export const inputOf = (
  { onApply, ...form }: AssistantStudio,
  { typedInstructions, qualityTier, offer }: AssistantState,
): AssistantInput => ({
  ...form,
  typedInstructions,
  qualityTier,
  textContractVersion: offer.textContractVersion,
});

export const shownOrderOf = (
  { order }: Pick<AssistantState, "order">,
  items: Parameters<typeof referencesIn>[0],
): SentOrder | null => order ?? assistantRecoveryOrder<SentOrder>(null, referencesIn(items));

export const recoveryOrderOf = (
  state: Pick<AssistantState, "order">,
  items: Parameters<typeof referencesIn>[0],
): SentOrder | null => assistantRecoveryOrder<SentOrder>(state.order, referencesIn(items));

/** A result that was opened for another song shows again with that song. */
export const openedResultOf = (
  { reading }: Pick<AssistantState, "reading">,
  signature: string,
): SentOrder | null => (reading?.inputSignature === signature ? reading.order : null);

export const messageOf = (error: unknown): string =>
  publicMediaError(errorText(error, ""), "تعذر تنفيذ الطلب حاليًا. حاول مرة أخرى.");

export function createAssistantStore(
  library: ReferenceLibrary,
  firstStudio: AssistantStudio,
): AssistantStore {
  let studio = firstStudio;
  const { discoveryScope } = firstStudio;
  const heldOffer = readMusicDiscovery(discoveryScope, "assistant");
  const offer = readAssistantOffer(heldOffer);
  const store = createOwnedStore<AssistantState>({
    offer,
    availability: !heldOffer ? "loading" : offer.isOpen ? "ready" : "unavailable",
    qualityTier: "economy",
    typedInstructions: "",
    isPanelOpen: false,
    selected: null,
    quote: null,
    order: null,
    openOrders: [],
    lastFailure: null,
    draftRun: null,
    reading: null,
    results: [],
    resultsState: "loading",
    busy: "",
    notice: "",
    showsProblem: false,
  });
  const { snapshot, update } = store;
  const isStillHere = store.capture();
  const operations = createLatestOnly();
  const input = () => inputOf(studio, snapshot());
  const signature = () => inputSignature(input());

  return {
    ...store,
    library,
    studio: () => studio,
    follow(next) {
      studio = next;
    },
    input,
    signature,
    isOffered: () => isAssistantOffered(snapshot().offer, snapshot().qualityTier),
    shownOrder: () => shownOrderOf(snapshot(), library.snapshot().items),
    recoveryOrder: () => recoveryOrderOf(snapshot(), library.snapshot().items),
    isStillHere,
    captureQuiet: operations.join,
    async runAlone(busy, task) {
      if (snapshot().busy || !isStillHere()) return;
      operations.start();
      // The last notice isn't about this task.
      update({ busy, notice: "", showsProblem: false });
      try {
        await task();
      } catch (error) {
        if (isStillHere()) update({ notice: messageOf(error) });
      } finally {
        update({ busy: "" });
      }
    },
    isRead: () => isStillHere() && snapshot().isPanelOpen,
    closeRead: ({ orderId }) => closeShownOrder(library.scope, orderId),
  };
}
