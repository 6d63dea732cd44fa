/*
 * Loads the assistant's offer into the store and obtains a price for the lyrics in the form. Both
 * paths write their outcome to the store, and both recheck after waiting that the screen is still
 * there. A price request first looks for a paid result to open, and asks the server for a price
 * only if there is none. The resulting quote carries the form's signature, which placing compares
 * again before it sends the order.
 */
import { createSingleFlight } from "../../../../lib/singleFlight";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { loadMusicDiscovery, readMusicDiscovery } from "../../../ai/shared/discovery/musicDiscovery";
import { isAssistantUnresolved } from "../../engine";
import { inputProblem } from "../request/assistantInput";
import { readAssistantOffer } from "../request/assistantOffer";
import { type AssistantQuote, assistantQuoteRequest, readAssistantQuote } from "../request/assistantQuote";
import { type AssistantState, type AssistantStore, messageOf } from "./assistantStore";
import type { createResultReading } from "./reading";
import { acceptReply } from "./replies";

/** Finds out whether the assistant takes orders, and at what price. */
export function createAssistantQuoting(
  store: AssistantStore,
  { openPaidBefore }: Pick<ReturnType<typeof createResultReading>, "openPaidBefore">,
) {
  const { snapshot, update, isStillHere } = store;
  const { discoveryScope } = store.studio();
  const inOneFlight = createSingleFlight();

  async function refreshAvailability({ force = true } = {}): Promise<void> {
    if (snapshot().busy || !isStillHere()) return;
    await inOneFlight("offer", async () => {
      // With `force` false and a cached offer, the state stays as it is during the load, so the
      // form doesn't flicker to "loading".
      if (force || !readMusicDiscovery(discoveryScope, "assistant")) {
        update({ availability: "loading", offer: { ...snapshot().offer, isOpen: false } });
      }
      try {
        const load = () => API.getAiMusicAssistantCatalog({ refresh: force });
        const reply = await loadMusicDiscovery(discoveryScope, "assistant", load, { force });
        const offer = readAssistantOffer(reply);
        // "unavailable" means that the server answered with a closed offer; "error" means that no
        // readable answer came.
        if (isStillHere()) update({ offer, availability: offer.isOpen ? "ready" : "unavailable" });
      } catch {
        // Keeps the other details of the last offer but closes it.
        const offer = { ...snapshot().offer, isOpen: false };
        if (isStillHere()) update({ offer, availability: "error" });
      }
    });
  }

  /** Any value except "lyrics" cancels the order that is being entered, with its price. */
  function setSelected(value?: AssistantState["selected"]): void {
    const selected = value === "lyrics" ? value : null;
    update({ selected, quote: null });
    if (!selected && isAssistantUnresolved(store.shownOrder())) {
      update({ notice: "طلب التحسين مستمر. النتيجة ستبقى في سجل عمليات المساعد." });
    }
  }

  /** Returns the price if the form hasn't changed meanwhile. A paid result that was never used is opened instead. */
  async function createQuote(choice = snapshot().selected): Promise<AssistantQuote | undefined> {
    const input = store.input();
    if (choice !== "lyrics" || snapshot().busy || !store.isOffered() || input.mode !== "vocal") return;
    if (inputProblem(input)) {
      update({ notice: "", showsProblem: true });
      return;
    }
    // The keyboard would cover the price.
    dismissKeyboard();
    // Must come before `isStillMeant` runs: a `choice` passed as an argument may not be in the
    // state yet, and the check would then fail.
    update({ selected: choice });
    let accepted: AssistantQuote | undefined;
    await store.runAlone("quote", async () => {
      const signature = store.signature();
      const isStillMeant = () =>
        isStillHere() && store.signature() === signature && snapshot().selected === choice;
      const request = assistantQuoteRequest(input);
      // `openPaidBefore` also returns false when the form changed while it waited, so the second
      // check prevents a needless price request.
      if ((await openPaidBefore(isStillMeant)) || !isStillMeant()) return;
      try {
        const reply = acceptReply(await API.quoteAiMusicAssistant(request), "تعذّر احتساب سعر المساعد.");
        const quote = readAssistantQuote(reply, request, signature);
        if (!isStillMeant()) return;
        // The caller gets the same object as the state, because placing rejects any quote that
        // isn't identical to the offered one.
        accepted = quote;
        update({ quote, reading: null });
      } catch (error) {
        if (isStillHere()) update({ selected: null, quote: null, notice: messageOf(error) });
      }
    });
    // Undefined after a failure too, which is reported through the notice instead of being thrown.
    return accepted;
  }

  return { refreshAvailability, setSelected, createQuote };
}
