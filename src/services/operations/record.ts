/*
 * Turns the server's rows, whose fields go by several names, into records with one fixed set of
 * fields, and turns records back into compact rows for storage. Reading picks the first usable
 * value for each field, normalises it and fills in a default. Writing leaves out what reading can
 * derive again, so the two functions have to be changed together. A row without a route gets the
 * one remembered for its reference, which means that routes should be remembered before such rows
 * are read.
 */
import { serverTime } from "../../lib/dates";
import { toNumber } from "../../lib/numbers";
import { lastNineDigits, stripHash, text } from "../../lib/text";
import { asRecord, firstNonEmpty, firstPresent, type Values } from "../../lib/values";
import { publicOperationReference } from "./references";
import { readRoute, rememberedRoute, type OperationRoute } from "./routes";

/**
 * "review" is a state of its own, not a kind of "pending": code that looks for pending operations
 * passes over it.
 */
export type OperationStatus = "success" | "failed" | "cancelled" | "refunded" | "review" | "pending";

/** One operation that moved money: all fields of the server's row, overwritten by these normalised ones. */
export interface OperationRecord extends Values {
  id: string;
  uid: string;
  /**
   * The time as the row gave it, or null; `timestamp` is the one to calculate with.
   */
  ts: unknown;
  date: unknown;
  timestamp: number;
  kind: string;
  category: string;
  operationKind: string;
  /**
   * The provider's status if there is one, otherwise the row's own.
   */
  status: OperationStatus;
  /**
   * The row's own status word, which a provider's answer doesn't overwrite.
   */
  rawStatus: string;
  amount: number;
  amount_yer: number;
  balanceAfter: unknown;
  balance_after: unknown;
  title: string;
  pkgName: string;
  serviceName: string;
  target: string;
  phone: string;
  /**
   * The reference as the row has it, without "#". It may differ from `operationRef`, which holds
   * the ten-digit public number or is empty.
   */
  ref: string;
  operationRef: string;
  receiptNo: string;
  type: string;
  route: OperationRoute;
  routeKnown: boolean;
  remoteStatus: string;
  statusText: string;
  checkedAt: number;
  statusSource: string;
}

/**
 * The keys must be in lower case, because words are lowered before they are looked up.
 */
const STATUS_WORDS = new Map<string, OperationStatus>([
  ["success", "success"],
  ["completed", "success"],
  ["done", "success"],
  ["approved", "success"],
  ["failed", "failed"],
  ["failure", "failed"],
  ["cancelled", "cancelled"],
  ["canceled", "cancelled"],
  ["refunded", "refunded"],
  ["refund", "refunded"],
  ["review", "review"],
  ["needs_owner_review", "review"],
  ["pending", "pending"],
]);

const KIND_LABELS = new Map([
  ["credit", "إضافة إلى الرصيد"],
  ["refund", "استرجاع إلى الرصيد"],
  ["adjust", "تسوية رصيد"],
  ["neutral", "بدون خصم"],
]);

const UNNAMED = "عملية";

const statusWord = (value: unknown) => text(value).toLowerCase();

/**
 * Tells an unknown word from a real "pending", which `normalizeStatus` can't do.
 */
export function isStatusWord(value: unknown): boolean {
  return STATUS_WORDS.has(statusWord(value));
}

export function normalizeStatus(value: unknown): OperationStatus {
  return STATUS_WORDS.get(statusWord(value)) ?? "pending";
}

/** Records with the same identity are the same operation. */
export function operationIdentity(operation: Values): string {
  // The order matters: two rows with different `uid` stay apart even if they share a reference, as
  // a refund and its order may.
  return text(operation.uid || operation.ref || operation.operationRef || operation.id);
}

/** Derived from the other fields of a record, so they aren't stored. */
const DERIVED_FIELDS = new Set([
  "date",
  "operationKind",
  "rawStatus",
  "amount",
  "balanceAfter",
  "pkgName",
  "serviceName",
  "phone",
  "operationRef",
  "receiptNo",
  "type",
  "routeKnown",
]);

/** The opposite of `normalizeServerOperation`: the record as a row of the server. */
export function serverRowOf(record: OperationRecord): Values {
  const row: Values = {};
  for (const [name, value] of Object.entries(record)) {
    // Empty text and null come back as defaults when the row is read. Zero and false are kept, so
    // a balance of 0 isn't lost.
    if (value !== "" && value !== null && !DERIVED_FIELDS.has(name)) row[name] = value;
  }
  // The loop copied the normalised status. A row with "pending" and a remote "success" must get
  // its "pending" back, or `rawStatus` would change.
  row.status = record.rawStatus;
  // Must run on the filled row: the reference is stored only if the other fields don't yield it.
  // With `ref` "A1" and the public number 8123456789, it has to be.
  if (record.operationRef !== publicOperationReference(row)) row.operationRef = record.operationRef;
  return row;
}

function phoneOf(category: string, target: string): string {
  if (category === "wallet") return "";
  return category === "telecom" ? lastNineDigits(target) : target;
}

/** Reads a server row or a stored record; reading a record a second time changes nothing. */
export function normalizeServerOperation(source: unknown): OperationRecord {
  const row = asRecord(source);
  const ts = firstNonEmpty(row.ts, row.created_at, row.createdAt, row.date) ?? null;
  // Without a readable server time, the stored `timestamp` is used, and the present moment only as
  // a last resort.
  const timestamp = serverTime(ts) || toNumber(row.timestamp) || Date.now();
  const ref = stripHash(firstNonEmpty(row.ref, row.operationRef, row.operation_ref));
  const kind = text(row.kind).toLowerCase() || "debit";
  const category = text(row.category).toLowerCase() || "other";
  const target = text(firstNonEmpty(row.target, row.phone, row.target_num));
  // Takes the first value that is present, even zero: 0 in `amount_yer` and 5 in `amount` give 0.
  const amount = toNumber(firstPresent(row.amount_yer, row.amount, row.amountYer));
  const balanceAfter = firstPresent(row.balance_after, row.balanceAfter) ?? null;
  const title = text(firstNonEmpty(row.title, row.pkgName, row.serviceName)) || UNNAMED;
  const publicReference = publicOperationReference(row);
  const route = readRoute(row.route) || rememberedRoute(ref);

  // With this many fields a spread is some twenty times slower, and thousands of rows are read at start.
  return Object.assign({}, row, {
    ts,
    date: ts,
    timestamp,
    id: text(firstNonEmpty(row.id, row.uid, ref, timestamp)),
    uid: text(row.uid),
    kind,
    category,
    operationKind: category,
    status: normalizeStatus(firstNonEmpty(row.remoteStatus, row.status)),
    rawStatus: text(firstPresent(row.rawStatus, row.status)),
    amount,
    amount_yer: amount,
    balanceAfter,
    balance_after: balanceAfter,
    title,
    pkgName: title,
    serviceName: text(firstNonEmpty(row.title, row.serviceName, row.pkgName)) || UNNAMED,
    target,
    phone: phoneOf(category, target),
    ref,
    operationRef: publicReference,
    receiptNo: publicReference,
    type: KIND_LABELS.get(kind) ?? "خصم من الرصيد",
    route,
    routeKnown: route !== "",
    remoteStatus: text(row.remoteStatus),
    statusText: text(row.statusText),
    checkedAt: toNumber(firstNonEmpty(row.checkedAt, row.statusCheckedAt)),
    statusSource: text(row.statusSource),
  });
}
