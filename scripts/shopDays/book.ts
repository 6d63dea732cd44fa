import type { Debts } from "./debts";
import { mayAskAbout, mustAskAbout, withoutReplaced, withoutSale, type OpenSale } from "./openSales";
import type { Step } from "./plan";
import { OPEN_ORDER_QUESTION, type Played } from "./play";
import type { Movement, ReceivedOrder } from "./server";
import type { Sale } from "./services/service";

/** What the agent at one phone means to have sold, compared with what the server has booked. */
export function createBook(received: readonly ReceivedOrder[], phone: string) {
  let open: OpenSale[] = [];
  /** By order id: the sale for which it was first sent, and the customer who owes its price. */
  const saleOf = new Map<string, Sale>();
  const debtorOf = new Map<string, string>();

  const movementsOf = (id: string): Movement[] =>
    received.filter((order) => order.id === id).flatMap(({ booked }) => booked);
  const paymentsOf = (id: string) => movementsOf(id).filter(({ kind }) => kind !== "refund");
  const isPaid = (id: string) => paymentsOf(id).length > movementsOf(id).length / 2;

  /** `since`: the number of orders that the server had received before the step. Returns what is wrong. */
  function check({ sale, fault, isOnBoth }: Step, played: Played, since: number): string[] {
    const orders = received
      .slice(since)
      .filter((order) => order.phone === phone && order.path === sale.service.path);
    const ids = [...new Set(orders.map(({ id }) => id))];
    if (isResumed(played)) noteFirstSent(ids[0], sale);
    const newPayments = ids.filter((id) => !saleOf.has(id) && paymentsOf(id).length > 0);
    const last = orders.at(-1);
    noteSales(ids, sale);

    // If both phones sell, only one of them gets the made-up reply.
    const isMadeUp = fault?.kind === "reply" && !isOnBoth;
    const problems = [
      ...ids.flatMap((id) => (paymentsOf(id).length > 1 ? [`order ${id} was paid more than once`] : [])),
      ...findUnmeant(newPayments, sale, played),
      ...findNeedlessQuestion(sale, played),
      ...findWrongScreen(last, played),
      ...(isMadeUp ? findEarlySuccess(last, sale, played) : []),
    ];
    noteOutcome(last, sale, played);
    return problems;
  }

  /** A resumed order that the server hasn't known: the agent had left before it was sent. */
  function noteFirstSent(id: string | undefined, sale: Sale): void {
    const unsent = open.find((other) => !other.id && mayAskAbout(other, sale));
    if (!id || !unsent || saleOf.has(id)) return;
    saleOf.set(id, unsent.sale);
    debtorOf.set(id, unsent.sale.debtor);
    open = open.filter((other) => other !== unsent);
  }

  function noteSales(ids: readonly string[], sale: Sale): void {
    for (const id of ids) {
      saleOf.set(id, saleOf.get(id) ?? sale);
      // If an order was sold for cash and is resumed on credit, the customer in the form owes it.
      debtorOf.set(id, debtorOf.get(id) || sale.debtor);
    }
  }

  function noteOutcome(last: ReceivedOrder | undefined, sale: Sale, played: Played): void {
    const { verdict, questions } = played;
    const id = last?.id ?? "";
    if (isNewMeant(questions)) open = withoutReplaced(open, sale);
    const known = open.find((other) => id && other.id === id);
    open = open.filter((other) => other !== known);
    if (verdict === "done" || verdict === "refused" || (verdict && !id)) return;
    // A pending order that is sent again stays pending if that reply is lost.
    const isPending = last?.isPending || known?.isPending || false;
    const isRepeatRefused = (isResumed(played) && last?.isRefused) || known?.isRepeatRefused || false;
    open.push({ id, sale: saleOf.get(id) ?? sale, isPending, isRepeatRefused, isLeft: !verdict });
  }

  /** Each press that pays without a question means one new sale, and so does each answer "new order". */
  function findUnmeant(newPayments: readonly string[], sale: Sale, { questions }: Played): string[] {
    const meant = questions.length === 0 || isNewMeant(questions) ? 1 : 0;
    if (newPayments.length > meant) return [`${newPayments.length} new orders were paid, but ${meant} meant`];
    const forgotten = open.find((other) => isPaid(other.id) && mustAskAbout(other, sale));
    return newPayments.length > 0 && questions.length === 0 && forgotten
      ? [`paid without a question, although ${forgotten.id} is open`]
      : [];
  }

  /** The agent could take the question for one about the new order, and never place it. */
  function findNeedlessQuestion(sale: Sale, { questions }: Played): string[] {
    const isAsked = questions[0]?.title === OPEN_ORDER_QUESTION;
    return isAsked && !open.some((other) => mayAskAbout(other, sale))
      ? ["asked about an earlier order, although none is open"]
      : [];
  }

  function findWrongScreen(last: ReceivedOrder | undefined, played: Played): string[] {
    const { verdict, shown } = played;
    const { id = "", isPending = false } = last ?? {};
    const isTaken = isPaid(id) || isPending;
    if ((verdict === "done" || verdict === "pending") && !isTaken) {
      return [`${verdict} on the screen, but nothing was paid`];
    }
    if ((verdict === "refused" || verdict === "unsent") && (isResumed(played) ? isPaid(id) : isTaken)) {
      return [`${verdict} on the screen, but it was ${isPending ? "accepted" : "paid"}`];
    }
    const [payment] = paymentsOf(id);
    if (verdict !== "done" || payment?.kind !== "debit" || !shown.includes("ر.ي")) return [];
    const price = payment.amount.toLocaleString("en-US", { maximumFractionDigits: 2 });
    return shown.includes(price) ? [] : [`${price} was paid, but the screen shows: ${shown}`];
  }

  /** The made-up replies say that the order was accepted. Services that follow their orders may know more. */
  function findEarlySuccess(
    last: ReceivedOrder | undefined,
    { service: { isListed, showsOutcomeLater } }: Sale,
    played: Played,
  ): string[] {
    const mayKnowMore = isListed || showsOutcomeLater || isResumed(played);
    return played.verdict === "done" && last?.isPending && !mayKnowMore
      ? ["done on the screen, but it was only accepted"]
      : [];
  }

  /** What the customers of this phone owe. */
  function debts(): Debts {
    const owed: Debts = {};
    for (const [id, name] of debtorOf) {
      const price = movementsOf(id).find(({ kind }) => kind === "debit")?.amount ?? 0;
      if (name && price) owed[name] = (owed[name] ?? 0) + price;
    }
    return owed;
  }

  /** The agent has seen the outcome of this sale without sending it again. */
  function noteSeen({ sale }: Step): void {
    open = withoutSale(open, sale);
  }

  return { check, debts, noteSeen };
}

const isNewMeant = (questions: Played["questions"]) => questions.some(({ answer }) => answer === "new");

/** Then the app has looked the order up, and may know more than a made-up reply says. */
const isResumed = ({ questions }: Played) => questions.some(({ answer }) => answer === "resume");
