import { tellInAlert } from "../../../../frame/askInAlert";
import { payOnce } from "../../../../frame/payOnce";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { rialsText } from "../../../../lib/money";
import { showAlert } from "../../../../platform/alert";
import { API } from "../../../../services/api";
import { isDone, isUncertain, replyText, type ReplyEnvelope } from "../../../../services/replies";
import { tellResumedOrder } from "../../tellResumedOrder";
import { readVirtualNumberOrder } from "../order";
import type { VirtualNumberCountry, VirtualNumberService } from "../services";
import type { createOwnedNumbers } from "./ownedNumbers";
import { readQuote } from "./quote";
import type { StudioOwner, StudioStore } from "./studioState";

/** Prices a number and buys it. */
export function createBuying(
  { snapshot, update, capture }: StudioStore,
  { loadOrders, showBought }: ReturnType<typeof createOwnedNumbers>,
  { scope, showOrders }: StudioOwner,
) {
  const quotes = createLatestOnly();

  /** The price on its way is for another service. */
  function dropQuote(): void {
    quotes.start();
    update({ quoting: false, notice: "", selectedCountry: null, quote: null });
  }

  async function askPrice(service: VirtualNumberService, country: VirtualNumberCountry): Promise<void> {
    const { quoting, buying } = snapshot();
    if (quoting || buying) return;
    const isNewest = quotes.start();
    const isStillHere = capture();
    update({ quoting: true, notice: "", selectedCountry: country, quote: null });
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
    update({ buying: true, notice: "" });
    const reply = await payOnce({
      scope,
      order: ["virtual-number", service.id, selectedCountry.id],
      price: rialsText(quote.salePriceYER, 3),
      quote: quote.quoteToken,
      newRequestId: async () => quote.quoteToken,
      isWanted: isStillHere,
      send: ({ id }) => API.virtualNumbersOrder(id),
      tell: (reply) => isStillHere() && tell(reply, isStillHere),
    });
    update({ buying: false });
    // The price may have run out; the next press needs one that holds.
    if (reply && isRefused(reply) && isStillHere()) void askPrice(service, selectedCountry);
  }

  async function tell(reply: ReplyEnvelope, isStillHere: () => boolean): Promise<boolean> {
    if (isRefused(reply)) {
      update({ quote: null });
      return tellInAlert("تعذر الطلب", replyText(reply, "تعذر تنفيذ الطلب."));
    }
    const order = readVirtualNumberOrder(reply.order);
    const isBought = order !== null || isDone(reply);
    if (order) showBought(order);
    update({
      isPurchaseUnread: true,
      ...(isBought ? { quote: null } : { notice: "لم يتأكد الرد. افحص طلباتك قبل شراء رقم آخر." }),
    });
    showOrders();
    if (isBought && reply.resumedAttempt) tellResumedOrder();
    const listLoad = loadOrders({ force: true });
    if (order || !isBought) return true;
    // A number that the answer didn't name is shown by the list alone.
    await listLoad;
    return isStillHere() && snapshot().ordersStatus === "known";
  }

  return { dropQuote, askPrice, buy };
}

const isRefused = (reply: ReplyEnvelope) =>
  !readVirtualNumberOrder(reply.order) && !isDone(reply) && !isUncertain(reply);
