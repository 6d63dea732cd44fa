/*
 * Reads balances, services and operations through the shared cache. Each getter gives cachedQuery
 * a key, a loader and a normalizer. The loader returns the field as the server sent it, because
 * the normalizer is passed separately. Loaders for operations also report what they have read to
 * dropCacheIfSettled before they return.
 */
import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { API } from "../../../services/api";
import { isDone, type ReplyEnvelope } from "../../../services/replies";
import { cachedQuery } from "./cache";
import { CryptoWalletError, orThrow } from "./errors";
import { dropCacheIfSettled } from "./dropCacheIfSettled";
import {
  normalizeBalances,
  normalizeOperations,
  normalizeServices,
  type CryptoBalances,
  type CryptoOperation,
  type CryptoOperationsList,
  type CryptoService,
} from "./records";

/** The wallet's read requests. Every call throws if it has failed. */

export type ServiceKind = "deposit" | "send";

interface ReadOptions {
  /** Asks the server even if the cache has the entry. */
  force?: boolean;
}

const DEFAULT_LIMIT = 30;
const MAX_LIMIT = 100;

/** Returns one field of the reply. An empty reply doesn't mean that there is no money or no operation, so it throws. */
async function readField(field: string, call: Promise<ReplyEnvelope>, failureText: string): Promise<unknown> {
  const reply = await orThrow(call, failureText);
  // A field that is present passes even when it is empty, as in { balances: {} }. If it is
  // missing, the reply must at least count as done; {} doesn't, and throws.
  if (reply[field] === undefined && !isDone(reply)) throw new CryptoWalletError(failureText, reply);
  return reply[field];
}

export function getCryptoV2Balances(options?: ReadOptions): Promise<CryptoBalances> {
  const load = () => readField("balances", API.cryptoBalances(), "تعذر تحميل الأرصدة.");
  return cachedQuery("balances", load, normalizeBalances, options);
}

export function getCryptoV2Services(
  kind: ServiceKind = "send",
  options?: ReadOptions,
): Promise<CryptoService[]> {
  const load = () => readField("services", API.cryptoServices(kind), "تعذر تحميل العملات والشبكات.");
  return cachedQuery(`services:${kind}`, load, normalizeServices, options);
}

export function getCryptoV2Operations({
  limit = DEFAULT_LIMIT,
  ...options
}: ReadOptions & { limit?: number } = {}): Promise<CryptoOperationsList> {
  // Keeps the count between 1 and 100: 250 becomes 100 and -5 becomes 1. Zero and text that isn't
  // a number become 30, because both are falsy after Number.
  const count = Math.min(MAX_LIMIT, Math.max(1, Number(limit) || DEFAULT_LIMIT));
  const load = async () => {
    const operations = await readField("operations", API.cryptoOperations(count), "تعذر تحميل العمليات.");
    await dropCacheIfSettled(normalizeOperations(operations).crypto);
    return operations;
  };
  // The count is part of the key, so a list of 30 is never returned to a caller that asked for
  // 100.
  return cachedQuery(`operations:${count}`, load, normalizeOperations, options);
}

export async function getCryptoV2Operation(id: unknown, options?: ReadOptions): Promise<CryptoOperation> {
  const operationId = text(id);
  // Checked before the cache and the server are used, since the id becomes part of a cache key and
  // of the request.
  if (!/^[\w-]{8,120}$/.test(operationId)) throw new Error("crypto_operation_not_found");
  const load = async () => {
    const operation = await readField("operation", API.cryptoOperation(operationId), "تعذر تحميل العملية.");
    await dropCacheIfSettled([asRecord(operation)]);
    return operation;
  };
  return cachedQuery(`operation:${operationId}`, load, asRecord, options);
}
