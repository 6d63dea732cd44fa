import { mayPay } from "../../../../frame/mayPay";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { toNumber } from "../../../../lib/numbers";
import { showAlert } from "../../../../platform/alert";
import { API } from "../../../../services/api";
import { forgetPaidAttempt, paidAttempt } from "../../../../services/paidAttempts";
import { isDone, isUncertain, replyText } from "../../../../services/replies";
import { tellResumedOrder } from "../../tellResumedOrder";
import { readVirtualNumberOrder } from "../order";
import type { VirtualNumberCountry, VirtualNumberService } from "../services";
import type { createOwnedNumbers } from "./ownedNumbers";
import { readQuote, type VirtualNumberQuote } from "./quote";
import type { StudioOwner, StudioStore } from "./studioState";

type OwnedNumbers = ReturnType<typeof createOwnedNumbers>;

/** A purchase whose outcome nobody knows. */
interface Interrupted {
  quote: VirtualNumberQuote;
  sameOrder: string[];
  /** What the account had bought before; null when nobody knows that either. */
  knownIds: ReadonlySet<string> | null;
}

/** Prices a number and buys it. */
export function createBuying(store: StudioStore, owned: OwnedNumbers, owner: StudioOwner) {
  const { snapshot, update, capture } = store;
  const { scope, syncUserInfo, showOrders } = owner;
  const quotes = createLatestOnly();
  let interrupted: Interrupted | null = null;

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
    if (!quote) {
      showAlert("غير متاح", replyText(reply, "تعذر تجهيز هذا الخيار حاليًا."));
      return;
    }
    update({ quote });
    // Only who knows what was there before the purchase can tell afterwards what it brought.
    void owned.loadOrders();
  }

  async function buy(service: VirtualNumberService): Promise<void> {
    const { quote, selectedCountry, buying } = snapshot();
    if (!quote || !selectedCountry || buying) return;
    update({ buying: true, notice: "" });
    const sameOrder = ["virtual-number", service.id, selectedCountry.id];
    await purchase(quote, sameOrder).finally(() => update({ buying: false }));
  }

  async function purchase(quote: VirtualNumberQuote, sameOrder: string[]): Promise<void> {
    const isStillHere = capture();
    const isRetry = interrupted?.quote === quote;
    if (!isRetry && !(await mayPay(scope, sameOrder))) return;
    if (!isStillHere()) return;

    const knownIds = owned.knownIds();
    const { reply, markSeen } = await paidAttempt(scope, sameOrder, API.virtualNumbersOrder, {
      newRequestId: async () => quote.quoteToken,
    });
    if (!isStillHere()) {
      void syncUserInfo(true);
      return;
    }

    const order = readVirtualNumberOrder(reply.order);
    if (order) owned.showBought(order);
    if (order || isDone(reply)) {
      await takePurchase(sameOrder);
      if (reply.resumedAttempt) tellResumedOrder();
    } else if (isUncertain(reply)) {
      interrupted = { quote, sameOrder, knownIds };
      // Stands there while the list is on its way, too.
      update({ notice: "لم يتأكد الرد. افحص طلباتك قبل شراء رقم آخر." });
      showOrders();
      await loadOrders({ force: true });
      void syncUserInfo(true);
    } else {
      showAlert("تعذر الطلب", replyText(reply, "تعذر تنفيذ الطلب."));
      await markSeen();
    }
  }

  async function takePurchase(sameOrder: string[]): Promise<void> {
    interrupted = null;
    update({ quote: null, isPurchaseUnread: true });
    showOrders();
    await forgetPaidAttempt(scope, sameOrder);
    void syncUserInfo(true);
    await owned.loadOrders({ force: true });
  }

  async function loadOrders(options?: { force: boolean }): Promise<void> {
    await owned.loadOrders(options);
    if (interrupted) await settle(interrupted);
  }

  /** A number that is listed now and was not before is the one whose reply was lost. */
  async function settle({ quote, sameOrder, knownIds }: Interrupted): Promise<void> {
    const bought = snapshot().orders.find(
      ({ id, salePriceYER }) =>
        id !== "" && knownIds?.has(id) === false && toNumber(salePriceYER) === quote.salePriceYER,
    );
    if (!bought) return;
    interrupted = null;
    owned.showBought(bought);
    update({ notice: "", isPurchaseUnread: true, ...(snapshot().quote === quote && { quote: null }) });
    await forgetPaidAttempt(scope, sameOrder);
  }

  return { dropQuote, askPrice, buy, loadOrders };
}
