/*
 * Takes the agent from a price to a bought number. `askPrice` puts a quote into the shared studio
 * state, and `buy` passes its token to `payOnce`, which reports the outcome through `show`. After
 * that, `buy` reloads the open purchases and decides whether the card it closed is opened again. A
 * quote is used up by any outcome except an unsent request. Neither a price request nor a purchase
 * starts while a purchase is running.
 */
import { showInAlert } from "../../../../frame/askInAlert";
import { type Outcome, payOnce } from "../../../../frame/payOnce";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { rialsText } from "../../../../lib/money";
import { showAlert } from "../../../../platform/alert";
import { API } from "../../../../services/api";
import { orderState, type OrderState } from "../../../../services/orderState";
import { refusalReason, replyText, type ReplyEnvelope } from "../../../../services/replies";
import { showListedOrder } from "../../showListedOrder";
import { showResumedOrder } from "../../showResumedOrder";
import { isTerminal, readVirtualNumberOrder, type VirtualNumberOrder } from "../order";
import type { VirtualNumberCountry, VirtualNumberService } from "../services";
import type { createOwnedNumbers } from "./ownedNumbers";
import { PURCHASE_SERVICE } from "./openPurchases";
import { readQuote } from "./quote";
import type { StudioOwner, StudioStore } from "./studioState";

/** Prices a number and buys it. */
export function createNumberBuying(
  { snapshot, update, capture }: StudioStore,
  { refreshOpenPurchases, loadOrders, showBought, hideCard }: ReturnType<typeof createOwnedNumbers>,
  { scope, showOrders }: StudioOwner,
) {
  const quotes = createLatestOnly();

  /** Also drops a price that is still loading, as the agent has chosen another service. */
  function dropQuote(): void {
    // The new turn makes a running `askPrice` stop before it clears `quoting`, so the flag has to
    // be cleared here.
    quotes.start();
    update({ quoting: false, selectedCountry: null, quote: null });
  }

  async function askPrice(service: VirtualNumberService, country: VirtualNumberCountry): Promise<void> {
    const { quoting, buying } = snapshot();
    if (quoting || buying) return;
    const isNewest = quotes.start();
    const isStillHere = capture();
    update({ quoting: true, selectedCountry: country, quote: null });
    const reply = await API.virtualNumbersQuote({ serviceId: service.id, countryId: country.id });
    // A superseded request must not touch `quoting`, which may belong to a newer one by now. The
    // flag is cleared before the next check, so that it doesn't stay set if that check fails.
    if (!isNewest()) return;
    update({ quoting: false });
    if (!isStillHere()) return;
    const quote = readQuote(reply);
    if (quote) update({ quote });
    else showAlert("غير متاح", replyText(reply, "تعذر تجهيز هذا الخيار حاليًا."));
  }

  async function buy(service: VirtualNumberService): Promise<void> {
    const { quote, selectedCountry, buying } = snapshot();
    // Nothing is awaited between this check and setting `buying`, so a second press returns here
    // instead of paying again.
    if (!quote || !selectedCountry || buying) return;
    const isStillHere = capture();
    const showCardAgain = hideCard();
    update({ buying: true, refusal: "" });
    const outcome = await payOnce({
      scope,
      service: PURCHASE_SERVICE,
      subject: `${service.id} ${selectedCountry.id}`,
      summary: {
        what: `رقم ${service.title} من ${selectedCountry.name}`,
        price: rialsText(quote.salePriceYER, 3),
      },
      // The server only wants the quote's token, which is also the idempotency key.
      request: {},
      newRequestId: async () => quote.quoteToken,
      isWanted: isStillHere,
      send: ({ id }) => API.virtualNumbersOrder(id),
      check: (_order, reply) => askStatus(reply),
      stateOf,
      show: (outcome) => isStillHere() && show(outcome),
    });
    // Runs before `buying` is cleared, so that the notice about open purchases is current when the
    // next purchase becomes possible. A failed read gives an empty list and doesn't reject, so the
    // flag can't get stuck here.
    await refreshOpenPurchases();
    update({ buying: false });
    const isRefused = outcome?.kind === "refused";
    // A purchase that was placed, or may have been, leaves the previous card closed. It is opened
    // again after a refusal, an unsent request or no outcome at all.
    if (outcome && !isRefused && outcome.kind !== "unsent") return;
    showCardAgain();
    // The price may have expired; the next press needs a valid one.
    if (isRefused && isStillHere()) void askPrice(service, selectedCountry);
  }

  async function show(outcome: Outcome): Promise<boolean> {
    // Returns before the quote is cleared, so the same token can be used for another try.
    if (outcome.kind === "unsent") return showInAlert("تعذر الطلب", outcome.reason);
    const { kind, reply, isResumed } = outcome;
    // If the next customer confirmed the same token, the server would return this number again.
    update({ quote: null });
    if (kind === "refused") return showInAlert("تعذر الطلب", replyText(reply, "تعذر تنفيذ الطلب."));

    const bought = boughtNumber(reply);
    // This may be a newer copy than the reply's. If the number has been refunded meanwhile, the
    // check below sees that and doesn't announce a resumed purchase.
    const order = bought && showBought(bought);
    if (order) update({ isPurchaseUnread: true });
    showOrders();
    void loadOrders({ force: true });
    if (kind === "open") update({ refusal: refusalReason(reply) });
    else if (!order) return showListedOrder(reply, "أرقامي");
    else if (isResumed && !isTerminal(order)) showResumedOrder();
    return true;
  }

  return { dropQuote, askPrice, buy };
}

/**
 * An order without an id counts as missing, as it could be neither refreshed nor found in the
 * list.
 */
function boughtNumber(reply: ReplyEnvelope): VirtualNumberOrder | null {
  const order = readVirtualNumberOrder(reply.order);
  return order?.id ? order : null;
}

/** The agent may have cancelled the number since the reply that the server repeats. */
async function askStatus(reply: ReplyEnvelope): Promise<ReplyEnvelope | null> {
  const bought = boughtNumber(reply);
  const status = bought && (await API.virtualNumbersRefresh(bought.id));
  return status && boughtNumber(status) ? status : null;
}

/** A purchase whose reply contains the number was placed, whatever else the reply says. */
const stateOf = (reply: ReplyEnvelope): OrderState => (boughtNumber(reply) ? "done" : orderState(reply));
