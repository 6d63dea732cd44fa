/*
 * Shows the open credit sales one at a time, and lets the agent record the debt or drop it. The
 * sales come from a shared store that is filled for the account's scope, and the operations log
 * supplies a hint on what became of the order. Recording writes the debt and then closes the open
 * order, while dropping only closes the sale after a confirmation. Either answer is awaited with
 * the buttons disabled, so two answers can't overlap.
 */
import { useEffect, useState, useSyncExternalStore } from "react";
import { useApp } from "../../../../frame/AppContext";
import { askInAlert } from "../../../../frame/askInAlert";
import { newestAmong } from "../../../../frame/newestInLog";
import { useScreenInFront } from "../../../../frame/screenInFront";
import { useOneAtATime } from "../../../../frame/useOneAtATime";
import { shortTime } from "../../../../lib/dates";
import { bidiLtr } from "../../../../lib/display";
import { errorText } from "../../../../lib/errors";
import { rialsText } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { showAlert } from "../../../../platform/alert";
import type { UserInfo } from "../../../../services/account/userInfo";
import { closeOpenOrder } from "../../../../services/openOrders";
import {
  findOperationByReference,
  getOperationsSnapshotForUser,
  type OperationRecord,
  refreshOperationsForScope,
  subscribeOperationsForUser,
} from "../../../../services/operations/ledger";
import { operationIdentity } from "../../../../services/operations/record";
import { statusLabelFromKey } from "../../../../services/operations/statusLabels";
import { getAccountScope, type AccountScope } from "../../../../services/session/accountScope";
import { SVButton, SVNotice } from "../../../../ui";
import type { DebtInput } from "../../../debts/model/entries";
import { loadDebtLedger } from "../../../debts/store";
import { useDebtLedger } from "../../../debts/useDebtLedger";
import {
  closeCreditSale,
  loadOpenCreditSales,
  openCreditSales,
  recordCreditSale,
  type OpenCreditSale,
} from "./openCreditSales";

/**
 * Added to a hint from the log that was matched by phone number only, since that operation needn't
 * be this sale.
 */
const IF_IT_IS_ANOTHER = "إن كانت هذه العملية لبيع آخر، منك أو من زميل، فاضغط «لا تسجّل الدين».";

/** Asks about each sale on credit whose outcome the app doesn't know, until the agent has answered. */
export function OpenCreditSaleNotice() {
  const { userInfo } = useApp();
  const scope = getAccountScope(userInfo);
  const sales = useSyncExternalStore(openCreditSales.subscribe, () => openCreditSales.snapshot()[scope]);
  const [position, setPosition] = useState(0);
  const [isBusy, runAlone] = useOneAtATime();

  // The result arrives through the store's subscription, so the promise is only needed to swallow
  // a failure.
  useEffect(() => void loadOpenCreditSales(scope).catch(() => undefined), [scope]);

  // A sale that is under way may still learn its outcome by itself.
  const asked = sales?.filter(({ isUnderWay }) => !isUnderWay) ?? [];
  // Keeps the place valid when the list shrinks: position 1 with one sale left gives 0. Without
  // the `|| 1`, an empty list would give NaN.
  const place = position % (asked.length || 1);
  const sale = asked[place];
  // Stands before the early return because hooks must run on every render, so it has to accept a
  // missing sale.
  const inLog = useLogText(userInfo, sale);
  if (!sale) return null;

  const button = { compact: true, disabled: isBusy, mustHaveSeen: sale.id };
  return (
    <SVNotice
      tone="warning"
      title="بيع آجل لم يُسجَّل دينه"
      text={`${describe(sale.debt)}.\n${inLog}`.trim()}
      testID="open-credit-sale"
    >
      <SVButton
        {...button}
        title="نُفذ، سجّل الدين"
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

/** The sale's status in the operations log, else the latest operation of its line. Empty until the log was read. */
function useLogText(user: UserInfo | null, sale: OpenCreditSale | undefined): string {
  const held = () => getOperationsSnapshotForUser(user);
  const { items } = useSyncExternalStore((listener) => subscribeOperationsForUser(user, listener), held);
  // Holds the sale's id with the result, so what was read for one sale isn't shown under the next.
  const [read, setRead] = useState<{ id: string; own: OperationRecord | null }>();
  const id = sale?.id ?? "";
  const reference = text(sale?.debt.sourceId);
  const scope = getAccountScope(user);
  const book = useDebtLedger(scope);
  const isInFront = useScreenInFront();

  // Reads again whenever the screen comes back to the front, as the order may have ended
  // meanwhile.
  useEffect(() => {
    if (!id || !isInFront) return undefined;
    let isCurrent = true;
    // Without a reference no operation can be called this sale's own, and the text falls back to
    // the line's latest one.
    const findOwn = reference ? findOperationByReference(scope, reference) : null;
    // Waits for all three, as an operation could pass for this sale while the book that explains
    // it is still loading. If one fails, `read` stays as it was.
    Promise.all([findOwn, refreshOperationsForScope(scope), loadDebtLedger(scope)]).then(
      ([own]) => isCurrent && setRead({ id, own }),
      () => undefined,
    );
    return () => {
      isCurrent = false;
    };
  }, [scope, id, reference, isInFront]);
  if (!sale || read?.id !== id) return "";

  const { own } = read;
  if (own) {
    // The subscribed list may hold a later status than the record that was fetched once, so its
    // copy is preferred.
    const held = items.find((operation) => operationIdentity(operation) === operationIdentity(own));
    return `حالة العملية في السجل: ${statusLabelFromKey((held ?? own).status)}.`;
  }
  // If an operation's debt is in the book, the operation was another sale.
  const recorded = new Set(book?.items.map(({ sourceId }) => sourceId));
  // Refunds are left out too, as they don't show that a sale went through.
  const others = items.filter(({ ref, kind }) => !recorded.has(ref) && kind !== "refund");
  const newest = newestAmong(others, text(sale.debt.phone));
  return newest && `${newest}\n${IF_IT_IS_ANOTHER}`;
}

const owedBy = ({ customerName, amount }: DebtInput) => `على ${text(customerName)}: ${rialsText(amount, 2)}`;

/** Contains the time, as two sales can be equal otherwise. */
function describe(debt: DebtInput): string {
  const { serviceName, phone, timestamp = 0 } = debt;
  return `${text(serviceName)} للرقم ${bidiLtr(phone)} (${shortTime(timestamp)})، ${owedBy(debt)}`;
}

/** Nothing else names this debt. The button is close to the number field, and may be in view without the notice's text. */
async function dropDebt(scope: AccountScope, { id, debt }: OpenCreditSale): Promise<void> {
  const isSure = await askInAlert("دين لن يُسجَّل", `${describe(debt)}.`, [
    { text: "رجوع", style: "cancel", answer: false },
    { text: "لا تسجّله", style: "destructive", answer: true },
  ]);
  // Closes the sale without writing to the debt book. After "back" it stays open and is asked
  // about again.
  if (isSure) await closeCreditSale(scope, id);
}

async function recordDebt(scope: AccountScope, sale: OpenCreditSale): Promise<void> {
  try {
    // Must come first: if it fails, the early return leaves the order open as well, and the agent
    // can try again.
    await recordCreditSale(scope, sale);
  } catch (error) {
    const reason = errorText(error, "أعد المحاولة.");
    showAlert("لم يُسجَّل الدين", `لم يُسجَّل الدين ${owedBy(sale.debt)}.\n${reason}`);
    return;
  }
  // The agent knows the order's outcome, so the next order for the line doesn't ask about it.
  await closeOpenOrder(scope, sale.id);
}
