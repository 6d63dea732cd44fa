import { closeOpenOrder, type OpenOrder, type OrderSummary, readOpenOrders } from "../services/openOrders";
import { statusLabelFromKey } from "../services/operations/statusLabels";
import { correctedNow } from "../services/serverClock";
import type { AccountScope } from "../services/session/accountScope";
import { askInAlert } from "./askInAlert";
import { describeOrder, describeSummary } from "./describeOrder";
import { newestAmong, readNewestLog } from "./newestInLog";
import { findResult } from "./operationResult";

/** The parts of a newly entered order that the question needs. */
export interface EnteredOrder extends Pick<OpenOrder, "service" | "subject" | "summary"> {
  scope: AccountScope;
  /** The confirmed price as the server knows it. Confirmed again, it is the same order. */
  quote?: string;
  /** The number or player that the operations log names for such an order, if it names one. */
  target?: string;
}

/** The open order to resume, or what the agent wants instead. */
export type OrderChoice<Request extends object> = OpenOrder<Request> | "new" | "cancel";

const DAY_MS = 24 * 60 * 60 * 1000;
const UNREADABLE = "تعذر قراءة الطلبات السابقة على الهاتف، فلم يُرسل هذا الطلب ولم يُخصم شيء. أعد المحاولة.";

/**
 * Finds out whether the agent means an open order or a new one. Resuming an open order never pays twice. `listed`: orders
 * that this phone hasn't sent or no longer has open, but that may be meant, such as those of the account's other phone.
 * Rejects with a text for the agent if the phone's open orders can't be read.
 */
export async function chooseOrder<Request extends object>(
  entered: EnteredOrder,
  listed: readonly OpenOrder<Request>[] = [],
): Promise<OrderChoice<Request>> {
  const open = await findOpenOrders(entered, listed).catch(() => {
    throw new Error(UNREADABLE);
  });
  if (open.length === 0) return "new";
  return open.find(({ quote }) => quote && quote === entered.quote) ?? askWhichOrder(entered, open);
}

/**
 * The open orders that may be the one that was entered, however it was written. Lost orders come first, then the latest.
 * Pending ones, and those older than a day, only count if they look the same: otherwise a slow provider would bring the
 * question to every customer.
 */
async function findOpenOrders<Request extends object>(
  { scope, service, subject, summary }: EnteredOrder,
  listed: readonly OpenOrder<Request>[],
): Promise<OpenOrder<Request>[]> {
  const stored = await readOpenOrders<Request>(scope, service);
  const others = listed.filter(({ id }) => stored.every((order) => order.id !== id));
  // The price isn't compared: it may have changed, or the account's other phone has placed the order.
  const looksSame = (order: OpenOrder) =>
    order.summary.what === summary.what && order.summary.forWhom === summary.forWhom;
  const isOld = ({ sentAt }: OpenOrder) => correctedNow().getTime() - sentAt > DAY_MS;
  return [...stored, ...others]
    .filter((order) => order.subject === subject)
    .filter((order) => looksSame(order) || !(order.isPending || isOld(order)))
    .sort(
      (one, other) =>
        Number(one.isPending ?? false) - Number(other.isPending ?? false) || other.sentAt - one.sentAt,
    );
}

async function askWhichOrder<Request extends object>(
  { scope, summary, target = "" }: EnteredOrder,
  orders: readonly OpenOrder<Request>[],
): Promise<OrderChoice<Request>> {
  const [results, log] = await Promise.all([
    Promise.all(orders.map(({ reference = "" }) => findResult(scope, reference))),
    target ? readNewestLog(scope) : [],
  ]);
  const open = orders.filter((_, index) => !results[index]);
  if (open.length > 0) return askAboutOpen(open, summary, newestAmong(log, target));

  const choice = await showResults(
    orders.map((order, index) => `${describeOrder(order)}: ${statusLabelFromKey(results[index] ?? "")}`),
  );
  await Promise.all(orders.map(({ id }) => closeOpenOrder(scope, id)));
  return choice;
}

function askAboutOpen<Request extends object>(
  open: readonly OpenOrder<Request>[],
  entered: OrderSummary,
  newestInLog: string,
): Promise<OrderChoice<Request>> {
  const resume = open.map((order, index) => ({
    text: open.length === 1 ? "متابعة السابق" : `متابعة السابق ${index + 1}`,
    about: describeOrder(order),
    answer: order,
  }));
  const advice =
    "«متابعة السابق» لا تخصم مرتين: تعرض نتيجة الطلب، أو تنفذه الآن إن لم يُنفَّذ. وإن كان زميلك قد نفّذه فاضغط «رجوع».";
  return askInAlert<OrderChoice<Request>>(
    "طلب سابق لم تتأكد نتيجته",
    [newestInLog, advice].filter(Boolean).join("\n"),
    [
      ...resume,
      // First, as in every other question, so that "new" isn't pressed out of habit.
      { text: "رجوع", style: "cancel", answer: "cancel" },
      {
        text: "عملية جديدة",
        about: `ما أدخلته الآن، بخصم جديد: ${describeSummary(entered)}`,
        style: "destructive",
        answer: "new",
      },
    ],
  );
}

function showResults(results: readonly string[]): Promise<"new" | "cancel"> {
  const message = ["نتيجة الطلب السابق في سجل العمليات:", ...results, "", "«عملية جديدة» تعني خصمًا جديدًا."];
  return askInAlert<"new" | "cancel">("طلب سابق مماثل", message.join("\n"), [
    { text: "رجوع", style: "cancel", answer: "cancel" },
    { text: "عملية جديدة", style: "destructive", answer: "new" },
  ]);
}
