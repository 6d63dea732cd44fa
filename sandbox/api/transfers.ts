/*
 * Moves money between accounts in two steps. A preview checks the request and stores a transfer
 * with two tokens, and execute uses the intent token to book it. Status uses the other token to
 * report the result, and it voids a transfer that has not been executed. The ledger row ties the
 * steps together: its presence means the money has been booked, and its status decides the reply.
 */
import { randomBytes } from "node:crypto";
import { number } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import { accountById, perAccount, type Account } from "../state/accounts";
import { book, type OperationRow } from "../state/ledger";

/** The recipient chooses a transfer's outcome. Any other recipient gets the money at once. */
const REFUSED = 404;
const STAYS_OPEN = 202;
/**
 * The preview for this recipient succeeds, but its transfer is void from the start, so execute
 * refuses it.
 */
const NEVER_EXECUTED = 410;

interface Transfer {
  intentToken: string;
  statusToken: string;
  recipient: { id: number; name: string; businessName: string };
  amount: number;
  /**
   * Once true it is not reset, and execute refuses the transfer from then on.
   */
  isVoid: boolean;
  /** Missing until the transfer is executed. */
  row?: OperationRow;
}

const transfersOf = perAccount<Transfer[]>(() => []);

export const transferEndpoints: Endpoints = {
  "POST /api/customer-transfers/preview": ({ account, body }) => {
    const recipientId = number(body.recipientId);
    const amount = number(body.amount);
    if (recipientId === REFUSED) refuse("لا يوجد حساب بهذا الرقم.");
    if (recipientId === account.id) refuse("لا يمكن التحويل إلى حسابك نفسه.");
    if (amount < 100) refuse("أقل مبلغ للتحويل هو 100 ريال.");
    // Checked again in pay, because the balance can drop between preview and execution.
    if (amount > account.balance) refuse("رصيدك لا يكفي لهذا التحويل.");
    const transfer: Transfer = {
      intentToken: `intent-${token()}`,
      statusToken: `status.${token()}`,
      recipient: recipientOf(recipientId),
      amount,
      isVoid: recipientId === NEVER_EXECUTED,
    };
    transfersOf(account).push(transfer);
    const { intentToken, statusToken, recipient } = transfer;
    return done({ state: "preview", intentToken, statusToken, recipient, amount });
  },

  "POST /api/customer-transfers/execute": onlyOnce(["intentToken"], ({ account, body }) => {
    const transfer = transfersOf(account).find(({ intentToken }) => intentToken === body.intentToken);
    if (!transfer || transfer.isVoid) refuse("انتهت صلاحية هذا التحويل. راجع البيانات من جديد.");
    // The row is what prevents a second payment: a transfer that has one is only reported again.
    if (!transfer.row) transfer.row = pay(account, transfer);
    return statusReply(transfer, transfer.row);
  }),

  "POST /api/customer-transfers/status": ({ account, body }) => {
    const transfer = transfersOf(account).find(({ statusToken }) => statusToken === body.statusToken);
    if (!transfer) refuse("لا يوجد تحويل بهذا المرجع.");
    // The app only asks after it has given up sending the order. If the order still arrives, it must not be carried
    // out.
    if (!transfer.row) transfer.isVoid = true;
    return statusReply(transfer, transfer.row);
  },
};

/**
 * Books the debit first and keeps its row as the result. The recipient gets a matching credit if
 * the id belongs to a known account. Otherwise the debit stands alone.
 */
function pay(account: Account, { recipient, amount }: Transfer): OperationRow {
  if (amount > account.balance) refuse("رصيدك لا يكفي لهذا التحويل.");
  const row = book(account, {
    title: "تحويل رصيد",
    category: "wallet",
    kind: "debit",
    amount,
    target: recipient.businessName,
    status: recipient.id === STAYS_OPEN ? "pending" : "success",
  });
  const receiver = accountById(recipient.id);
  if (receiver) {
    book(receiver, {
      title: "تحويل وارد",
      category: "wallet",
      kind: "credit",
      amount,
      target: account.business_name,
    });
  }
  return row;
}

/**
 * Without a row, or with a failed one, the transfer counts as not executed. A successful row also
 * gives the balance after it, and any other status is reported as processing, with success false
 * and RC 2.
 */
function statusReply({ recipient, amount }: Transfer, row: OperationRow | undefined): Reply {
  if (!row || row.status === "failed") return done({ state: "expired_not_executed" });
  const details = {
    amount,
    recipientId: recipient.id,
    recipientName: recipient.businessName,
    operationRef: row.ref,
  };
  if (row.status === "success")
    return done({ state: "completed", ...details, balanceAfter: row.balance_after });
  return {
    success: false,
    RC: 2,
    state: "processing",
    error: "التحويل قيد التنفيذ. تحقق من حالته بعد قليل.",
    ...details,
  };
}

/**
 * An id without an account gets a placeholder name, so a transfer to it can still be previewed and
 * paid. The id ends the business name, which keeps such recipients apart.
 */
function recipientOf(id: number): Transfer["recipient"] {
  const account = accountById(id);
  if (account) return { id, name: account.name, businessName: account.business_name };
  return { id, name: "صالح محمد أحمد العمودي", businessName: `محل العمودي ${id}` };
}

/**
 * Gives 48 hex digits from 24 random bytes.
 */
const token = () => randomBytes(24).toString("hex");
