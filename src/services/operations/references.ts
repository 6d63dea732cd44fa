import { stripHash, text } from "../../lib/text";
import { isRecord, type Values } from "../../lib/values";

/** Names one operation, without leading "#"; empty when there is none. */
export type OperationReference = string;

/** The server names an operation under many fields. These are searched in their order. */
const REFERENCE_FIELDS = [
  "operationRef",
  "operation_ref",
  "tranid",
  "TRANID",
  "transactionRef",
  "transaction_ref",
  "providerRef",
  "provider_ref",
  "ref",
  "reference",
];

const CONTAINER_FIELDS = [
  "providerResponse",
  "provider_response",
  "response",
  "result",
  "data",
  "operation",
  "transaction",
  "financialEvent",
  "financial_event",
  "event",
];

const ALIAS_FIELDS = ["operationRef", "operation_ref", "tranid", "TRANID", "ref", "receiptNo", "receipt_no"];

const PUBLIC_FIELDS = [
  "public_reference",
  "publicReference",
  "operationRef",
  "operation_ref",
  "ref",
  "receiptNo",
];

export function normalizeOperationReference(value: unknown): OperationReference {
  const reference = text(value);
  return /^(undefined|null|false|nan)$/i.test(reference) ? "" : stripHash(reference);
}

export function pickOperationReference(reply: unknown, visited = new Set<unknown>()): OperationReference {
  if (!isRecord(reply) || visited.has(reply)) return "";
  visited.add(reply);

  for (const field of REFERENCE_FIELDS) {
    const reference = normalizeOperationReference(reply[field]);
    if (reference) return reference;
  }
  for (const field of CONTAINER_FIELDS) {
    const reference = pickOperationReference(reply[field], visited);
    if (reference) return reference;
  }
  return "";
}

/** A copy of the reply that names its reference under every field that the screens read. */
export function attachOperationReference(reply: Values): Values;
export function attachOperationReference(reply: unknown): unknown;
export function attachOperationReference(reply: unknown): unknown {
  const reference = pickOperationReference(reply);
  if (!isRecord(reply) || !reference) return reply;
  return { ...reply, ...Object.fromEntries(ALIAS_FIELDS.map((field) => [field, reference])) };
}

/** The ten digits that people see as the operation's number; empty when the record has none. */
export function publicOperationReference(record: unknown): string {
  if (!isRecord(record)) return "";
  const references = PUBLIC_FIELDS.map((field) => stripHash(record[field]));
  return references.find((reference) => /^[5-9]\d{9}$/.test(reference)) ?? "";
}
