import { shortTime } from "../lib/dates";
import { bidiLtr } from "../lib/display";
import type { OperationRecord } from "../services/operations/ledger";
import { statusLabelFromKey } from "../services/operations/statusLabels";
import { settlePaidAttempt, type OpenAttempt } from "../services/paidAttempts";
import type { AccountScope } from "../services/session/accountScope";
import { askInAlert } from "./askInAlert";
import { newestAmong, readNewestLog } from "./newestInLog";

/**
 * The person entered an order while the outcome of like ones is open, the latest first: finishing that one never pays
 * twice, a new one is a further sale. `target` is the number or player that the log names for such an order, if it names
 * one. Resolves to the order that is gone on with, if any.
 */
export async function askWhichOrder(
  scope: AccountScope,
  order: unknown,
  attempts: readonly OpenAttempt[],
  target = "",
): Promise<OpenAttempt | "new" | "cancel"> {
  const sentTo = attempts[0]?.target || target;
  const log = sentTo ? await readNewestLog(scope) : [];
  const open = attempts.filter((attempt) => !endInLog(log, attempt));
  if (open.length) return askAboutOpen(open, newestAmong(log, sentTo), target);

  const choice = await tellEnds(
    attempts.map((attempt) => `${describe(attempt, target)}: ${endInLog(log, attempt)}`),
  );
  // Whoever has read them is asked about them no more.
  await Promise.all(attempts.map(({ id }) => settlePaidAttempt(scope, order, id)));
  return choice;
}

function askAboutOpen(
  open: readonly OpenAttempt[],
  newest: string,
  target: string,
): Promise<OpenAttempt | "new" | "cancel"> {
  const isOne = open.length === 1;
  const described = open.map((attempt) => describe(attempt, target));
  const lines = [
    isOne
      ? `أُرسل طلب مماثل ${described.join("")} ولم تظهر نتيجته.`
      : ["لم تظهر نتيجة أكثر من طلب مماثل:", ...described].join("\n"),
    newest,
    `«متابعة السابق» ${isOne ? "" : "تبدأ بالأحدث: "}تعرض نتيجته إن كان قد نُفذ، وتنفذه الآن إن لم يصل، و«عملية جديدة» تُخصم من جديد. وإن نفّذه زميل من هاتف آخر فاضغط «إلغاء».`,
  ];
  return askInAlert<OpenAttempt | "new" | "cancel">(
    "طلب سابق لم تتأكد نتيجته",
    lines.filter(Boolean).join("\n\n"),
    [
      { text: "إلغاء", style: "cancel", answer: "cancel" },
      { text: "عملية جديدة", style: "destructive", answer: "new" },
      { text: "متابعة السابق", answer: open[0]! },
    ],
  );
}

/** The server had taken them all, and its log knows how they ended. */
function tellEnds(ends: readonly string[]): Promise<"new" | "cancel"> {
  const message = ["نتيجة الطلب السابق في سجل العمليات:", ...ends, "", "«عملية جديدة» تُخصم من جديد."];
  return askInAlert<"new" | "cancel">("طلب سابق مماثل", message.join("\n"), [
    { text: "إلغاء", style: "cancel", answer: "cancel" },
    { text: "عملية جديدة", style: "destructive", answer: "new" },
  ]);
}

/** How the log says that this very order has ended; empty where it doesn't. */
function endInLog(log: readonly OperationRecord[], { reference }: OpenAttempt): string {
  const entry = reference ? log.find(({ ref }) => ref === reference) : undefined;
  return entry && !["pending", "review"].includes(entry.status) ? statusLabelFromKey(entry.status) : "";
}

/** Like orders may be for accounts that are written in different ways, or are different after all. */
function describe({ target, price, at }: OpenAttempt, present: string): string {
  const whose = target && target !== present && `للحساب ${bidiLtr(target)}`;
  return [whose, price && `بسعر ${price}`, `(${shortTime(at)})`].filter(Boolean).join(" ");
}
