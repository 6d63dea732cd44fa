import { waitAtMost } from "../lib/waitAtMost";
import { closeOpenOrder, type OpenOrder, type OrderSummary, readOpenOrders } from "../services/openOrders";
import { findOperationByReference } from "../services/operations/ledger";
import { statusLabelFromKey } from "../services/operations/statusLabels";
import { correctedNow } from "../services/serverClock";
import type { AccountScope } from "../services/session/accountScope";
import { askInAlert } from "./askInAlert";
import { describeOrder, describeSummary } from "./describeOrder";
import { LOG_WAIT_MS, newestAmong, readNewestLog } from "./newestInLog";

/** The parts of a newly entered order that the question needs. */
export interface EnteredOrder<Request extends object> extends Pick<
  OpenOrder<Request>,
  "service" | "subject" | "summary"
> {
  scope: AccountScope;
  /** The number or player that the operations log names for such an order, if it names one. */
  target?: string;
  /** Open orders of the service that the feature's own records know, however old. */
  knownOpen?: readonly OpenOrder<Request>[];
}

const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * The open orders that may be the one that was entered, however it was written. Lost orders come first, then the latest.
 * Pending ones, and those older than a day, only count if they look the same: otherwise a slow provider would bring the
 * question to every customer.
 */
export async function findOpenOrders<Request extends object>(
  entered: EnteredOrder<Request>,
): Promise<OpenOrder<Request>[]> {
  const { scope, service, subject, summary, knownOpen = [] } = entered;
  const stored = await readOpenOrders<Request>(scope, service);
  const unstored = knownOpen.filter(({ id }) => stored.every((order) => order.id !== id));
  // The price isn't compared: it may have changed, or the account's other phone has placed the order.
  const looksSame = (order: OpenOrder) =>
    order.summary.what === summary.what && order.summary.forWhom === summary.forWhom;
  const isOld = ({ sentAt }: OpenOrder) => correctedNow().getTime() - sentAt > DAY_MS;
  return [...stored, ...unstored]
    .filter((order) => order.subject === subject)
    .filter((order) => looksSame(order) || !(order.isPending || isOld(order)))
    .sort(
      (one, other) =>
        Number(one.isPending ?? false) - Number(other.isPending ?? false) || other.sentAt - one.sentAt,
    );
}

/**
 * Asks whether the agent means an open order or a new one. Resuming an open order never pays twice. Resolves to the order
 * to resume, "new" or "cancel".
 */
export async function askWhichOrder<Request extends object>(
  {
    scope,
    summary,
    target = "",
  }: Pick<EnteredOrder<Request>, "scope" | "target"> & { summary?: OrderSummary },
  orders: readonly OpenOrder<Request>[],
): Promise<OpenOrder<Request> | "new" | "cancel"> {
  const [results, log] = await Promise.all([
    Promise.all(orders.map((order) => resultInLog(scope, order))),
    target ? readNewestLog(scope) : [],
  ]);
  const open = orders.filter((_, index) => !results[index]);
  if (open.length > 0) return askAboutOpen(open, summary, newestAmong(log, target));

  const choice = await showResults(
    orders.map((order, index) => `${describeOrder(order)}: ${results[index]}`),
  );
  await Promise.all(orders.map(({ id }) => closeOpenOrder(scope, id)));
  return choice;
}

/** The result of an order that the server had accepted, by its reference; empty if the log has none. */
async function resultInLog(scope: AccountScope, { reference }: OpenOrder): Promise<string> {
  if (!reference) return "";
  const entry = await waitAtMost(LOG_WAIT_MS, findOperationByReference(scope, reference));
  return entry && !["pending", "review"].includes(entry.status) ? statusLabelFromKey(entry.status) : "";
}

function askAboutOpen<Request extends object>(
  open: readonly OpenOrder<Request>[],
  entered: OrderSummary | undefined,
  newestInLog: string,
): Promise<OpenOrder<Request> | "new" | "cancel"> {
  const resume = open.map((order, index) => ({
    text: open.length === 1 ? "متابعة السابق" : `متابعة السابق ${index + 1}`,
    about: describeOrder(order),
    answer: order,
  }));
  const advice =
    "«متابعة السابق» تعرض نتيجته، أو تنفذه الآن إن لم يصل، ولا يُخصم ثمنه مرتين. وإن نفّذه زميلك من هاتف آخر فاضغط «إلغاء».";
  return askInAlert<OpenOrder<Request> | "new" | "cancel">(
    "طلب سابق لم تتأكد نتيجته",
    [newestInLog, advice].filter(Boolean).join("\n\n"),
    [
      ...resume,
      {
        text: "عملية جديدة",
        about: `ما أدخلته الآن، ويُخصم ثمنه${entered ? `: ${describeSummary(entered)}` : ""}`,
        style: "destructive",
        answer: "new",
      },
      { text: "إلغاء", style: "cancel", answer: "cancel" },
    ],
  );
}

function showResults(results: readonly string[]): Promise<"new" | "cancel"> {
  const message = ["نتيجة الطلب السابق في سجل العمليات:", ...results, "", "«عملية جديدة» تُخصم من جديد."];
  return askInAlert<"new" | "cancel">("طلب سابق مماثل", message.join("\n"), [
    { text: "إلغاء", style: "cancel", answer: "cancel" },
    { text: "عملية جديدة", style: "destructive", answer: "new" },
  ]);
}
