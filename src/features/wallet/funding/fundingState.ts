import type { FundingCatalog, FundingPayment } from "./serverRecords";

/** What the funding screen shows. */
export interface FundingState {
  phase: "loading" | "ready" | "pending" | "result" | "blocked";
  /** An action is running. */
  busy: boolean;
  /** Arabic; empty for none. */
  error: string;
  catalog: FundingCatalog | null;
  /** The checkout can be shown on this phone. */
  nativeAvailable: boolean;
  /** The payment on the main card: the followed one, or the one that was just settled. */
  payment: FundingPayment | null;
  /** The amount of the followed payment if this phone requested it, else empty. */
  requestedAmount: string;
  /** The payment on the main card began on another phone, where the customer may be paying it now or has paid it. */
  startedElsewhere: boolean;
  history: FundingPayment[];
  /** If false, an empty history doesn't mean that there are no payments. */
  isHistoryLoaded: boolean;
  /** The cursor of the next history page. */
  nextBefore: string | number | null;
  /** The server doesn't know the request, which may be sent again under its id. */
  canRecoverRequest: boolean;
  /** A checkout is waiting that was never opened. */
  canResume: boolean;
  /** The checkout has returned: only the few checks of its confirmation window run automatically. */
  returnTracking: boolean;
  /** Milliseconds until the next of these checks; null when there is none. */
  confirmationDelayMs: number | null;
}

export const INITIAL_FUNDING_STATE: FundingState = {
  phase: "loading",
  busy: false,
  error: "",
  catalog: null,
  nativeAvailable: false,
  payment: null,
  requestedAmount: "",
  startedElsewhere: false,
  history: [],
  isHistoryLoaded: false,
  nextBefore: null,
  canRecoverRequest: false,
  canResume: false,
  returnTracking: false,
  confirmationDelayMs: null,
};
