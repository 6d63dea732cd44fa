/*
 * Keeps a dollar wallet for each account, with the records of its crypto deposits and sends.
 * `addOperation` creates a record; later `endDeposit` or `settleSends` finds it, moves the money
 * and closes it through `settle`. Records are changed in place, so whoever holds the same object
 * sees the new status.
 */
import { randomBytes } from "node:crypto";
import { ownAddress } from "../http/ownAddress";
import { allAccounts, perAccount, type Account } from "../state/accounts";
import { toMoney, writtenTime } from "../state/ledger";

/** A deposit or a send, as the app reads it. */
export interface CryptoOperation {
  id: string;
  direction: "deposit" | "send";
  status: string;
  requested_usd: number;
  currency: string;
  network: string;
  created_at: string;
  updated_at: string;
  fee_usd?: number;
  network_fee_usd?: number;
  total_fee_usd?: number;
  /**
   * `settleSends` gives back or takes exactly this amount, so it must equal what was passed to
   * `reserve` for the send.
   */
  debited_usd?: number;
  credited_usd?: number;
  address?: string;
  txid?: string;
  checkout_url?: string;
}

interface FxOperation {
  id: string;
  direction: string;
  usd_amount: number;
  yer_amount: number;
  status: string;
  created_at: string;
}

interface Wallet {
  dollars: number;
  reserved: number;
  /** Newest first. */
  operations: CryptoOperation[];
  exchanges: FxOperation[];
}

export const walletOf = perAccount<Wallet>(() => ({
  dollars: 40,
  reserved: 5,
  operations: [],
  exchanges: [],
}));

export function balancesOf(account: Account) {
  const { dollars, reserved } = walletOf(account);
  return {
    region: account.region,
    YER: { available: String(account.balance) },
    USD: { available: String(dollars), reserved: String(reserved) },
  };
}

type NewOperation = Omit<CryptoOperation, "id" | "created_at" | "updated_at">;

/**
 * Puts the record first, which keeps the list newest first. It doesn't touch the balances.
 */
export function addOperation(account: Account, details: NewOperation): CryptoOperation {
  const now = writtenTime(Date.now());
  const id = `${details.direction}_${randomBytes(8).toString("hex")}`;
  const operation = { id, created_at: now, updated_at: now, ...details };
  walletOf(account).operations.unshift(operation);
  return operation;
}

/**
 * `endDeposit` compares whole addresses, so the origin must be the same when a deposit is created
 * and when it ends.
 */
export const checkoutUrl = (token: string) => `${ownAddress.origin}/sandbox/deposit?token=${token}`;

export const isWaitingForPayment = ({ status }: CryptoOperation) => status === "awaiting_payment";

/** Moves money from the available balance to the reserved one, or back if `amount` is negative. */
export function reserve(account: Account, amount: number) {
  // From 40 available and 5 reserved, an amount of 12.5 gives 27.5 and 17.5; the sum stays the
  // same.
  const wallet = walletOf(account);
  wallet.dollars = toMoney(wallet.dollars - amount);
  wallet.reserved = toMoney(wallet.reserved + amount);
}

/** The payer has paid on the deposit's page, or its time has run out. */
export function endDeposit(token: string, isPaid: boolean): CryptoOperation | undefined {
  const url = checkoutUrl(token);
  for (const account of allAccounts()) {
    const wallet = walletOf(account);
    const deposit = wallet.operations.find(({ checkout_url }) => checkout_url === url);
    // A deposit that has ended is skipped, so paying twice credits the money once.
    if (!deposit || !isWaitingForPayment(deposit)) continue;
    settle(deposit, isPaid ? "completed" : "cancelled");
    if (isPaid) {
      deposit.credited_usd = deposit.requested_usd;
      wallet.dollars = toMoney(wallet.dollars + deposit.requested_usd);
    }
    return deposit;
  }
  return undefined;
}

/** Decides the open sends and releases the money of failed ones. Returns their number. */
export function settleSends(account: Account, isDone: boolean): number {
  const open = walletOf(account).operations.filter(
    ({ direction, status }) => direction === "send" && !["completed", "released"].includes(status),
  );
  for (const send of open) {
    const held = send.debited_usd ?? 0;
    // The hold is lifted in both cases. With 27.5 available, 17.5 reserved and 12.5 held, this
    // gives 40 and 5. A completed send then takes 12.5 from the 40; a failed one leaves it there.
    reserve(account, -held);
    if (isDone) walletOf(account).dollars = toMoney(walletOf(account).dollars - held);
    settle(send, isDone ? "completed" : "released");
  }
  return open.length;
}

function settle(operation: CryptoOperation, status: string) {
  Object.assign(operation, { status, updated_at: writtenTime(Date.now()) });
}
