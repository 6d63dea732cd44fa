import { closeOpenOrder, type OpenOrder, readOpenOrders } from "../services/openOrders";
import { statusLabelFromKey } from "../services/operations/statusLabels";
import { correctedNow } from "../services/serverClock";
import type { AccountScope } from "../services/session/accountScope";
import { askInAlert } from "./askInAlert";
import { describeOrder, describeSummary, toldApart } from "./describeOrder";
import { newestAmong, readNewestLog } from "./newestInLog";
import { findResult } from "./operationResult";
import { isSameOrder, looksSame } from "./sameOrder";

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
const MAY_BE_PAID =
  "ربما تم دفعه: رفض الخادم إعادة إرساله. انتظر دقائق، ثم ابحث عنه في سجل العمليات قبل «عملية جديدة».";
const ADVICE =
  "«متابعة السابق» لا تدفع مرتين: تعرض نتيجة الطلب، أو تنفذه الآن كما أدخلته أول مرة. وإن كان زميلك قد نفّذه فاضغط «رجوع».";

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
  // If the server has refused the copy, sending it again tells nothing new.
  const isSameQuote = ({ quote, isRepeatRefused }: OpenOrder) =>
    quote !== "" && quote === entered.quote && !isRepeatRefused;
  return open.find(isSameQuote) ?? askWhichOrder(entered, open);
}

/**
 * Closes the orders whose copy was refused and that the agent has replaced by a new one: no reply would ever end the
 * question about them. Other lost orders stay open, as they can still be resumed.
 */
export async function closeReplacedOrders(scope: AccountScope, placed: OpenOrder): Promise<void> {
  const open = await readOpenOrders(scope, placed.service).catch(() => []);
  const replaced = open.filter(
    (order) =>
      order.isRepeatRefused &&
      order.id !== placed.id &&
      order.subject === placed.subject &&
      isSameOrder(order.summary, placed.summary),
  );
  await Promise.all(replaced.map(({ id }) => closeOpenOrder(scope, id)));
}

/**
 * The open orders that may be the one that was entered, however it was written. Lost orders that look the same come first,
 * as the end of the list may be out of sight; then other lost ones, then pending ones. Pending orders, and those older than
 * a day, only count if they look the same: otherwise a slow provider would bring the question to every customer.
 */
async function findOpenOrders<Request extends object>(
  entered: EnteredOrder,
  listed: readonly OpenOrder<Request>[],
): Promise<OpenOrder<Request>[]> {
  const stored = await readOpenOrders<Request>(entered.scope, entered.service);
  const others = listed.filter(({ id }) => stored.every((order) => order.id !== id));
  const isLike = ({ summary }: OpenOrder) => looksSame(summary, entered.summary);
  const rank = (order: OpenOrder) => (order.isPending ? 2 : Number(!isLike(order)));
  const isOld = ({ sentAt }: OpenOrder) => correctedNow().getTime() - sentAt > DAY_MS;
  return [...stored, ...others]
    .filter((order) => order.subject === entered.subject)
    .filter((order) => isLike(order) || !(order.isPending || isOld(order)))
    .sort((one, other) => rank(one) - rank(other) || other.sentAt - one.sentAt);
}

async function askWhichOrder<Request extends object>(
  { scope, summary, target = "" }: EnteredOrder,
  orders: readonly OpenOrder<Request>[],
): Promise<OrderChoice<Request>> {
  const [results, log] = await Promise.all([
    Promise.all(orders.map(({ reference = "" }) => findResult(scope, reference))),
    target ? readNewestLog(scope) : [],
  ]);
  const summaries = [summary, ...orders.map((order) => order.summary)];
  const named = orders.map((order, index) => ({
    order,
    name: describeOrder({ ...order, summary: toldApart(order.summary, summaries) }),
    result: results[index],
  }));
  const open = named.filter(({ result }) => !result);
  const ended = named.filter(({ result }) => result);
  const known = ended.map(({ name, result }) => `عملية سابقة ${statusLabelFromKey(result ?? "")}: ${name}`);
  const choice = await (open.length > 0
    ? askAboutOpen(open, known, describeSummary(toldApart(summary, summaries)), newestAmong(log, target))
    : showResults(known));
  await Promise.all(ended.map(({ order }) => closeOpenOrder(scope, order.id)));
  return choice;
}

/** `known`: how equal orders have ended, so that the agent doesn't pay for one again. */
function askAboutOpen<Request extends object>(
  open: readonly { order: OpenOrder<Request>; name: string }[],
  known: readonly string[],
  entered: string,
  newestInLog: string,
): Promise<OrderChoice<Request>> {
  const resume = open.map(({ order, name }, index) => ({
    text: open.length === 1 ? "متابعة السابق" : `متابعة السابق ${index + 1}`,
    about: [name, order.isRepeatRefused && MAY_BE_PAID].filter(Boolean).join("\n"),
    answer: order,
  }));
  return askInAlert<OrderChoice<Request>>(
    "طلب سابق لم تتأكد نتيجته",
    [newestInLog, ADVICE].filter(Boolean).join("\n"),
    [
      ...resume,
      // First, as in every other question, so that "new" isn't pressed out of habit.
      { text: "رجوع", style: "cancel", answer: "cancel" },
      {
        text: "عملية جديدة",
        about: [...known, `دفع جديد لما أدخلته الآن: ${entered}`].join("\n\n"),
        style: "destructive",
        answer: "new",
      },
    ],
  );
}

function showResults(results: readonly string[]): Promise<"new" | "cancel"> {
  const message = [...results, "«عملية جديدة» تعني دفعًا جديدًا."];
  return askInAlert<"new" | "cancel">("طلب سابق مماثل", message.join("\n\n"), [
    { text: "رجوع", style: "cancel", answer: "cancel" },
    { text: "عملية جديدة", style: "destructive", answer: "new" },
  ]);
}
