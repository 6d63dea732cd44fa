import { tellInAlert } from "../../../../frame/askInAlert";
import { payOnce } from "../../../../frame/payOnce";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { rialsText } from "../../../../lib/money";
import { showAlert } from "../../../../platform/alert";
import { API } from "../../../../services/api";
import {
  isDone,
  isUncertain,
  refusalReason,
  replyText,
  type ReplyEnvelope,
} from "../../../../services/replies";
import { tellResumedOrder } from "../../tellResumedOrder";
import { readVirtualNumberOrder, type VirtualNumberOrder } from "../order";
import type { VirtualNumberCountry, VirtualNumberService } from "../services";
import type { createOwnedNumbers } from "./ownedNumbers";
import { purchaseOf } from "./openPurchases";
import { readQuote } from "./quote";
import type { StudioOwner, StudioStore } from "./studioState";

/** Prices a number and buys it. */
export function createBuying(
  { snapshot, update, capture }: StudioStore,
  { noteOpenPurchases, loadOrders, showBought, putCardAway }: ReturnType<typeof createOwnedNumbers>,
  { scope, showOrders }: StudioOwner,
) {
  const quotes = createLatestOnly();

  /** The price on its way is for another service. */
  function dropQuote(): void {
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
    if (!isNewest()) return;
    update({ quoting: false });
    if (!isStillHere()) return;
    const quote = readQuote(reply);
    if (quote) update({ quote });
    else showAlert("غير متاح", replyText(reply, "تعذر تجهيز هذا الخيار حاليًا."));
  }

  /** After a lost reply the price stays: confirmed once more, it gives the number that was bought with it. */
  async function buy(service: VirtualNumberService): Promise<void> {
    const { quote, selectedCountry, buying } = snapshot();
    if (!quote || !selectedCountry || buying) return;
    const isStillHere = capture();
    const bringCardBack = putCardAway();
    update({ buying: true, refusal: "" });
    const reply = await payOnce({
      scope,
      order: purchaseOf(service, selectedCountry),
      price: rialsText(quote.salePriceYER, 3),
      quote: quote.quoteToken,
      newRequestId: async () => quote.quoteToken,
      isWanted: isStillHere,
      isAboutOrder: (reply) => boughtNumber(reply) !== null,
      // The same token, sent again, brings the number that the reply didn't name.
      isPending: (reply) => isDone(reply) && !boughtNumber(reply),
      send: ({ id }) => API.virtualNumbersOrder(id),
      tell: (reply) => isStillHere() && tell(reply),
    });
    await noteOpenPurchases();
    update({ buying: false });
    if (reply && !isRefused(reply)) return;
    bringCardBack();
    // The price may have run out; the next press needs one that holds.
    if (reply && isStillHere()) void askPrice(service, selectedCountry);
  }

  async function tell(reply: ReplyEnvelope): Promise<boolean> {
    if (isRefused(reply)) {
      update({ quote: null });
      return tellInAlert("تعذر الطلب", replyText(reply, "تعذر تنفيذ الطلب."));
    }
    const order = boughtNumber(reply);
    if (order) {
      showBought(order);
      update({ isPurchaseUnread: true, quote: null });
      if (reply.resumedAttempt) tellResumedOrder();
    } else update({ refusal: refusalReason(reply) });
    showOrders();
    void loadOrders({ force: true });
    return true;
  }

  return { dropQuote, askPrice, buy };
}

function boughtNumber(reply: ReplyEnvelope): VirtualNumberOrder | null {
  const order = readVirtualNumberOrder(reply.order);
  return order?.id ? order : null;
}

const isRefused = (reply: ReplyEnvelope) => !boughtNumber(reply) && !isUncertain(reply);
