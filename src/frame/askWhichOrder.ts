import { shortTime } from "../lib/dates";
import { bidiLtr } from "../lib/display";
import type { OperationRecord } from "../services/operations/ledger";
import { statusLabelFromKey } from "../services/operations/statusLabels";
import { settlePaidAttempt, type OpenAttempt } from "../services/paidAttempts";
import type { AccountScope } from "../services/session/accountScope";
import { askInAlert } from "./askInAlert";
import { newestAmong, readNewestLog } from "./newestInLog";

/** With what its paid attempt is called, if it has one. */
type AskedAttempt = OpenAttempt & { order?: unknown };

/**
 * The person entered an order while the outcome of like ones is open, the latest first: finishing that one never pays
 * twice, a new one is a further sale. `target` is the number or player that the log names for such an order, if it names
 * one. Resolves to the order that is gone on with, if any.
 */
export async function askWhichOrder<Asked extends AskedAttempt>(
  scope: AccountScope,
  attempts: readonly Asked[],
  target = "",
): Promise<Asked | "new" | "cancel"> {
  const sentTo = attempts[0]?.target || target;
  const log = sentTo ? await readNewestLog(scope) : [];
  const open = attempts.filter((attempt) => !endInLog(log, attempt));
  const [latest] = open;
  if (!latest) return tellEnds(scope, attempts, log, target);

  const isOne = open.length === 1;
  const described = open.map((attempt) => describe(attempt, target));
  const lines = [
    isOne
      ? `أُرسل طلب مماثل ${described.join("")} ولم تظهر نتيجته.`
      : ["لم تظهر نتيجة أكثر من طلب مماثل:", ...described].join("\n"),
    newestAmong(log, sentTo),
    `«متابعة السابق» ${isOne ? "" : "تبدأ بالأحدث: "}تعرض نتيجته إن كان قد نُفذ، وتنفذه الآن إن لم يصل، و«عملية جديدة» تُخصم من جديد. وإن نفّذه زميل من هاتف آخر فاضغط «إلغاء».`,
  ];
  return askInAlert<Asked | "new" | "cancel">(
    "طلب سابق لم تتأكد نتيجته",
    lines.filter(Boolean).join("\n\n"),
    [
      { text: "إلغاء", style: "cancel", answer: "cancel" },
      { text: "عملية جديدة", style: "destructive", answer: "new" },
      { text: "متابعة السابق", answer: latest },
    ],
  );
}

/** The server had taken them, and its log knows their ends. Whoever has read these is asked about them no more. */
async function tellEnds(
  scope: AccountScope,
  attempts: readonly AskedAttempt[],
  log: readonly OperationRecord[],
  target: string,
): Promise<"new" | "cancel"> {
  const ends = attempts.map((attempt) => `${describe(attempt, target)}: ${endInLog(log, attempt)}`);
  const message = ["نتيجة الطلب السابق في سجل العمليات:", ...ends, "", "«عملية جديدة» تُخصم من جديد."];
  const choice = await askInAlert<"new" | "cancel">("طلب سابق مماثل", message.join("\n"), [
    { text: "إلغاء", style: "cancel", answer: "cancel" },
    { text: "عملية جديدة", style: "destructive", answer: "new" },
  ]);
  await Promise.all(attempts.map(({ order, id }) => settlePaidAttempt(scope, order, id)));
  return choice;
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
