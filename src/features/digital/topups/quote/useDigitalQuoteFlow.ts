/*
 * Connects a screen to the quote flow of the signed-in account and returns its state with the four
 * actions.
 */
import { useApp } from "../../../../frame/AppContext";
import { useOwnedStore } from "../../../../frame/ownedStore";
import { useWorkUnderWay } from "../../../../frame/useWorkUnderWay";
import { text } from "../../../../lib/text";
import { getAccountScope } from "../../../../services/session/accountScope";
import { createQuoteFlow } from "./quoteFlow";

/** The price and the outcome of one order at a time. */
export function useDigitalQuoteFlow() {
  const { userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  // A missing region counts as "north".
  const owner = `${scope}:${text(userInfo?.region) || "north"}`;
  const [state, { requestQuote, executeQuote, clearQuote, rejectQuote }] = useOwnedStore(owner, () =>
    createQuoteFlow(scope),
  );
  // An outcome counts as work under way until it is cleared; a mere price doesn't.
  useWorkUnderWay(state.quote?.outcome !== undefined);
  return { ...state, requestQuote, executeQuote, clearQuote, rejectQuote };
}
