import { useEffect, useState, useSyncExternalStore } from "react";
import { useApp } from "../../../frame/AppContext";
import { askInAlert } from "../../../frame/askInAlert";
import { useScreenInFront } from "../../../frame/screenInFront";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { shortTime } from "../../../lib/dates";
import { bidiLtr, unbroken } from "../../../lib/display";
import { errorText } from "../../../lib/errors";
import { rialsText } from "../../../lib/money";
import { text, visibleText } from "../../../lib/text";
import { showAlert } from "../../../platform/alert";
import type { UserInfo } from "../../../services/account/userInfo";
import { closeOpenOrder, readOpenOrders } from "../../../services/openOrders";
import {
  findOperationByReference,
  getOperationsSnapshotForUser,
  type OperationRecord,
  subscribeOperationsForUser,
} from "../../../services/operations/ledger";
import { operationIdentity } from "../../../services/operations/record";
import { resultLabel } from "../../../services/operations/statusLabels";
import { getAccountScope, type AccountScope } from "../../../services/session/accountScope";
import { SVButton, SVNotice } from "../../../ui";
import { formatPhone } from "../model/customers";
import type { DebtInput } from "../model/entries";
import {
  closeCreditSale,
  loadOpenCreditSales,
  openCreditSales,
  recordCreditSale,
  type OpenCreditSale,
} from "./openCreditSales";

const IF_MISSING =
  "إن لم تجد هذا البيع في سجل العمليات بعد دقائق، أو نفّذه زميلك من هاتف آخر، فاضغط «لا تسجّل الدين».";
const NOTHING_OWED = "لا دين على العميل، فاضغط «لا تسجّل الدين».";

/** While the operation is pending, the notice tells the agent to wait for its result. */
const LOOK_AGAIN_MS = 20_000;

/** Asks about each sale on credit whose outcome the app doesn't know, until the agent has answered. */
export function OpenCreditSaleNotice() {
  const { userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  const sales = useSyncExternalStore(openCreditSales.subscribe, () => openCreditSales.snapshot()[scope]);
  const [position, setPosition] = useState(0);
  const [isBusy, runAlone] = useOneAtATime();

  useEffect(() => void loadOpenCreditSales(scope).catch(() => undefined), [scope]);

  const asked = sales?.filter(({ isUnderWay }) => !isUnderWay) ?? [];
  const place = position % (asked.length || 1);
  const sale = asked[place];
  const inLog = useLogEntry(userInfo, sale);
  if (!sale) return null;

  // The buttons move when the text gets longer or shorter.
  const button = { compact: true, disabled: isBusy, mustHaveSeen: [sale.id, inLog.text] };
  return (
    <SVNotice
      tone="warning"
      title="بيع آجل لم يُسجَّل دينه"
      text={`${describe(sale.debt)}.\n${inLog.text}`.trim()}
      testID="open-credit-sale"
    >
      <SVButton
        {...button}
        // Agents in a hurry press the coloured button.
        variant={inLog.mayBeOwed ? "primary" : "secondary"}
        title="نجحت العملية، سجّل الدين"
        onPress={() => void runAlone(() => recordDebt(scope, sale))}
      />
      <SVButton
        {...button}
        variant="secondary"
        title="لا تسجّل الدين"
        onPress={() => void runAlone(() => dropDebt(scope, sale))}
      />
      {asked.length > 1 ? (
        <SVButton
          {...button}
          variant="ghost"
          title={`التالي (${bidiLtr(`${place + 1}/${asked.length}`)})`}
          onPress={() => setPosition(place + 1)}
        />
      ) : null}
    </SVNotice>
  );
}

interface LogEntry {
  /** The status of the sale's own operation, else when nothing is owed. Empty until the log was read. */
  text: string;
  /** False while the operation is or may be pending, and if it has failed or was refunded. */
  mayBeOwed: boolean;
}

function useLogEntry(user: UserInfo | null, sale: OpenCreditSale | undefined): LogEntry {
  const held = () => getOperationsSnapshotForUser(user);
  const { items } = useSyncExternalStore((listener) => subscribeOperationsForUser(user, listener), held);
  const [read, setRead] = useState<{ id: string; own: OperationRecord | null }>();
  const id = sale?.id ?? "";
  const reference = text(sale?.debt.sourceId);
  const scope = getAccountScope(user);
  const isInFront = useScreenInFront();

  useEffect(() => {
    if (!id || !isInFront) return undefined;
    let isCurrent = true;
    let timer: ReturnType<typeof setTimeout>;
    async function look(): Promise<void> {
      const own = await findOwnOperation(scope, id, reference).catch(() => undefined);
      if (!isCurrent) return;
      if (own !== undefined) setRead({ id, own });
      if (own === undefined || (own && isUndecided(own)))
        timer = setTimeout(() => void look(), LOOK_AGAIN_MS);
    }
    void look();
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [scope, id, reference, isInFront]);
  // A sale with a reference may still be pending.
  if (!sale || read?.id !== id) return { text: "", mayBeOwed: !reference };

  const { own } = read;
  if (!own) return { text: IF_MISSING, mayBeOwed: true };
  // The log may list the refund beside the operation, whose own status is then still "success".
  const isSame = (operation: OperationRecord) => operationIdentity(operation) === operationIdentity(own);
  const latest = (own.status !== "refunded" && items.find(isSame)) || own;
  const status = `حالة العملية في السجل: ${resultLabel(latest)}.`;
  if (latest.kind !== "refund" && latest.status === "success") return { text: status, mayBeOwed: true };
  const advice = isUndecided(latest) ? "انتظر نتيجتها قبل تسجيل الدين." : NOTHING_OWED;
  return { text: `${status} ${advice}`, mayBeOwed: false };
}

/** The money may still come back, and then the customer owes nothing. */
const isUndecided = ({ kind, status }: OperationRecord) =>
  kind !== "refund" && (status === "pending" || status === "review");

/** Other operations, even the line's latest one, say nothing about the sale: the line may have been sold to again. */
async function findOwnOperation(
  scope: AccountScope,
  id: string,
  reference: string,
): Promise<OperationRecord | null> {
  const orders = reference ? [] : await readOpenOrders(scope);
  const known = reference || orders.find((order) => order.id === id)?.reference;
  return known ? findOperationByReference(scope, known) : null;
}

const owedBy = ({ customerName, amount }: DebtInput) =>
  `على ${visibleText(customerName)}: ${rialsText(amount, 2)}`;

/** Contains the time, as two sales can be equal otherwise. */
function describe(debt: DebtInput): string {
  const { serviceName, phone, timestamp = 0 } = debt;
  return `${text(serviceName)} للرقم ${bidiLtr(unbroken(formatPhone(phone)))} (${shortTime(timestamp)})، ${owedBy(debt)}`;
}

/** Nothing else names this debt. The button is close to the number field, and may be in view without the notice's text. */
async function dropDebt(scope: AccountScope, { id, debt }: OpenCreditSale): Promise<void> {
  const isSure = await askInAlert("عدم تسجيل هذا الدين؟", `${describe(debt)}.`, [
    { text: "رجوع", style: "cancel", answer: false },
    { text: "لا تسجّله", style: "destructive", answer: true },
  ]);
  if (isSure) await closeCreditSale(scope, id);
}

async function recordDebt(scope: AccountScope, sale: OpenCreditSale): Promise<void> {
  try {
    await recordCreditSale(scope, sale);
  } catch (error) {
    const reason = errorText(error, "أعد المحاولة.");
    showAlert("لم يُسجَّل الدين", `لم يُسجَّل الدين ${owedBy(sale.debt)}.\n${reason}`);
    return;
  }
  // The agent knows the order's outcome, so the next order for the line doesn't ask about it.
  await closeOpenOrder(scope, sale.id);
}
