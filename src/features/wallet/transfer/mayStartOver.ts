import { askInAlert } from "../../../frame/askInAlert";
import { shortTime } from "../../../lib/dates";
import { rialsText } from "../../../lib/money";
import { refreshOperationsForScope, type OperationRecord } from "../../../services/operations/ledger";
import { statusLabelFromKey } from "../../../services/operations/statusLabels";
import type { AccountScope } from "../../../services/session/accountScope";
import { normalizeReportCategory } from "../filters";
import { amountSign } from "../formats";

const SHOWN = 3;
const NO_LOG = "تعذّر تحميل سجل العمليات للتحقق من آخر تحويل. حاول مرة أخرى.";

/**
 * Asks whether to start a new transfer although the outcome of the last one is unknown. The question lists the last ones
 * of the operations log. Throws if the log can't be loaded.
 */
export async function mayStartOver(scope: AccountScope): Promise<boolean> {
  const log = await refreshOperationsForScope(scope).catch(() => null);
  if (!log) throw new Error(NO_LOG);
  const last = log.items.filter(isFromWallet).slice(0, SHOWN).map(lineOf);
  const lines = last.length
    ? ["آخر ما خرج من محفظتك:", ...last, "إن كان تحويلك الأخير بينها فلا تكرره، إلا إذا كانت حالته «فاشلة»."]
    : ["لا يظهر في سجلك أي تحويل من محفظتك."];
  return askInAlert("بدء تحويل جديد؟", lines.join("\n\n"), [
    { text: "رجوع", style: "cancel", answer: false },
    { text: "بدء تحويل جديد", answer: true },
  ]);
}

const isFromWallet = ({ category, kind }: OperationRecord) =>
  normalizeReportCategory(category) === "wallet" && amountSign(kind) === "-";

function lineOf({ title, target, amount, timestamp, status }: OperationRecord): string {
  const facts = [title, target, rialsText(amount, 3), shortTime(timestamp), statusLabelFromKey(status)];
  return facts.filter(Boolean).join("، ");
}
