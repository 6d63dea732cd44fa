import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { API } from "../../../services/api";
import { cachedQuery } from "./cache";
import { orThrow } from "./errors";
import { noticeSettled } from "./noticeSettled";
import {
  normalizeBalances,
  normalizeOperations,
  normalizeServices,
  type CryptoBalances,
  type CryptoOperation,
  type CryptoOperationsList,
  type CryptoService,
} from "./records";

/** What the wallet's server is asked for. Every call throws when it has failed. */

export type ServiceKind = "deposit" | "send";

interface ReadOptions {
  /** Asks the server whatever is in the cache. */
  force?: boolean;
}

const DEFAULT_LIMIT = 30;
const HIGHEST_LIMIT = 100;

export function getCryptoV2Balances(options?: ReadOptions): Promise<CryptoBalances> {
  const load = async () => (await orThrow(API.cryptoBalances(), "تعذر تحميل الأرصدة.")).balances;
  return cachedQuery("balances", load, normalizeBalances, options);
}

export function getCryptoV2Services(
  kind: ServiceKind = "send",
  options?: ReadOptions,
): Promise<CryptoService[]> {
  const load = async () => (await orThrow(API.cryptoServices(kind), "تعذر تحميل العملات والشبكات.")).services;
  return cachedQuery(`services:${kind}`, load, normalizeServices, options);
}

export function getCryptoV2Operations({
  limit = DEFAULT_LIMIT,
  ...options
}: ReadOptions & { limit?: number } = {}): Promise<CryptoOperationsList> {
  const count = Math.min(HIGHEST_LIMIT, Math.max(1, Number(limit) || DEFAULT_LIMIT));
  const load = async () => {
    const { operations } = await orThrow(API.cryptoOperations(count), "تعذر تحميل العمليات.");
    await noticeSettled(normalizeOperations(operations).crypto);
    return operations;
  };
  return cachedQuery(`operations:${count}`, load, normalizeOperations, options);
}

export async function getCryptoV2Operation(id: unknown, options?: ReadOptions): Promise<CryptoOperation> {
  const operationId = text(id);
  if (!/^[\w-]{8,120}$/.test(operationId)) throw new Error("crypto_operation_not_found");
  const load = async () => {
    const { operation } = await orThrow(API.cryptoOperation(operationId), "تعذر تحميل العملية.");
    await noticeSettled([asRecord(operation)]);
    return operation;
  };
  return cachedQuery(`operation:${operationId}`, load, asRecord, options);
}
