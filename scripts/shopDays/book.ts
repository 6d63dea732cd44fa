import type { Debts } from "./debts";
import type { Step } from "./plan";
import type { Played } from "./play";
import type { Movement, ReceivedOrder } from "./server";
import type { Sale } from "./services/service";

/** An order that was paid, but whose outcome the agent hasn't seen. */
interface OpenSale {
  id: string;
  sale: Sale;
  /** The phone was told that the result comes later. */
  isPending: boolean;
}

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
  function check({ sale, fault }: Step, played: Played, since: number): string[] {
    const orders = received
      .slice(since)
      .filter((order) => order.phone === phone && order.path === sale.service.path);
    const ids = [...new Set(orders.map(({ id }) => id))];
    const newPayments = ids.filter((id) => !saleOf.has(id) && paymentsOf(id).length > 0);
    const last = ids.at(-1) ?? "";
    noteSales(ids, sale, played);

    const problems = [
      ...ids.flatMap((id) => (paymentsOf(id).length > 1 ? [`order ${id} was paid more than once`] : [])),
      ...findUnmeant(newPayments, sale, played),
      // A made-up reply may call an order accepted that the server has refused.
      ...(fault?.kind === "reply" ? [] : findWrongScreen(last, played)),
    ];
    const isSeen = played.verdict
      ? played.verdict === "done" || played.verdict === "refused"
      : sale.service.showsOutcomeLater;
    const isPending = orders.some(({ id, isPending }) => id === last && isPending);
    open = open.filter(({ id }) => id !== last);
    if (!isSeen && isPaid(last)) open.push({ id: last, sale: saleOf.get(last) ?? sale, isPending });
    return problems;
  }

  function noteSales(ids: readonly string[], sale: Sale, { questions }: Played): void {
    const resumed = questions.some(({ answer }) => answer === "resume") ? (ids[0] ?? "") : "";
    // A resumed order whose price has changed is sent as a new one.
    const meant = saleOf.get(resumed) ?? sale;
    const debtor = debtorOf.get(resumed) || sale.debtor;
    for (const id of ids) {
      saleOf.set(id, saleOf.get(id) ?? meant);
      // If an order was sold for cash and is resumed on credit, the customer in the form owes it.
      debtorOf.set(id, debtorOf.get(id) || debtor);
    }
  }

  /** Each press that pays without a question means one new sale, and so does each answer "new order". */
  function findUnmeant(newPayments: readonly string[], sale: Sale, { questions }: Played): string[] {
    const isNewMeant =
      questions.length === 0 || questions.some(({ answer, isNewPrice }) => answer === "new" || isNewPrice);
    const meant = isNewMeant ? 1 : 0;
    if (newPayments.length > meant) return [`${newPayments.length} new orders were paid, but ${meant} meant`];
    const forgotten = open.find((other) => mustAskAbout(other, sale));
    return newPayments.length > 0 && questions.length === 0 && forgotten
      ? [`paid without a question, although ${forgotten.id} is open`]
      : [];
  }

  function findWrongScreen(last: string, { verdict, shown }: Played): string[] {
    const isSold = verdict === "done" || verdict === "pending";
    if (isSold && !isPaid(last)) return [`${verdict} on the screen, but nothing was paid`];
    if ((verdict === "refused" || verdict === "unsent") && isPaid(last)) {
      return [`${verdict} on the screen, but it was paid`];
    }
    const [payment] = paymentsOf(last);
    if (verdict !== "done" || payment?.kind !== "debit" || !shown.includes("ر.ي")) return [];
    const price = payment.amount.toLocaleString("en-US", { maximumFractionDigits: 2 });
    return shown.includes(price) ? [] : [`${price} was paid, but the screen shows: ${shown}`];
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
    open = open.filter((other) => !isSame(other.sale, sale));
  }

  return { check, debts, noteSeen };
}

const isSame = (one: Sale, other: Sale) => JSON.stringify(one.fields) === JSON.stringify(other.fields);

function mustAskAbout(open: OpenSale, sale: Sale): boolean {
  const { path, subject, isListed } = sale.service;
  // Recharges and quick sales share a path, and ask about each other.
  if (open.sale.service.path !== path) return false;
  if (open.isPending || isListed) return isSame(open.sale, sale) && !(open.isPending && isListed);
  return !subject || subject(open.sale.fields) === subject(sale.fields);
}
