import { firstText, text } from "../../lib/text";
import { asRecord, firstNonEmpty, type Values } from "../../lib/values";
import type { ReplyEnvelope, RequestOperation } from "../replies";
import type { PaidOrder } from "./paidOrder";
import { normalizePhoneDigits, normalizeTelecomNetwork, resolveNetwork } from "../telecom/operators";
import {
  absorbTelecomPolicyResponse,
  SETTLEMENT_MODE_REGIONAL,
  SETTLEMENT_MODE_SOUTH_TO_NORTH,
} from "../telecom/policy";

/** Asks the operator about a line: its balance, its loan and its current offers. */
export function checkTelecomOffer(
  request: RequestOperation,
  phone: string,
  network: string,
  extraFields: object = {},
): Promise<ReplyEnvelope> {
  return request("/api/telecom/offers", {
    phone: normalizePhoneDigits(phone),
    network: normalizeTelecomNetwork(network),
    ...extraFields,
  });
}

/** Stores the policy that the reply contains. If that fails, the reply is still returned. */
async function absorb(reply: ReplyEnvelope, order?: object): Promise<ReplyEnvelope> {
  await absorbTelecomPolicyResponse(reply, order).catch(() => undefined);
  return reply;
}

export async function refreshTelecomPolicy(request: RequestOperation): Promise<ReplyEnvelope> {
  return absorb(await request("/api/telecom/capabilities", {}, "GET"));
}

export async function telecomRecharge<Order extends PaidOrder>(
  request: RequestOperation,
  order: Order,
): Promise<ReplyEnvelope> {
  const payload = normalizeTelecomPayload(order);
  return absorb(await request("/api/telecom/recharge", payload), payload);
}

export function telecomPackage<Order extends PaidOrder>(
  request: RequestOperation,
  order: Order,
): Promise<ReplyEnvelope> {
  return request("/api/telecom/package", normalizeTelecomPayload(order));
}

/**
 * Fields that only choose the settlement mode, or that older screens send. The server decides the route and the
 * exchange rate itself.
 */
const UNSENT_FIELDS = new Set([
  "route",
  "providerRoute",
  "settlementRoute",
  "north_mode",
  "northMode",
  "northExchangeRate",
  "north_exchange_rate",
  "PSI",
  "psi",
  "AC",
  "ac",
]);

/**
 * The order with the field names that the server expects. Screens use several names for the number, the operator and
 * the route.
 */
export function normalizeTelecomPayload(order: object = {}): Values {
  const fields = asRecord(order);
  const numbers = [fields.phone, fields.target_num, fields.number, fields.NUM];
  const phone = firstText(...numbers.map(normalizePhoneDigits));
  const network = resolveNetwork(fields, phone);
  const settlementMode = settlementModeOf(fields);
  return {
    ...Object.fromEntries(Object.entries(fields).filter(([name]) => !UNSENT_FIELDS.has(name))),
    ...(phone && { phone }),
    ...(network && { network }),
    settlementMode,
    settlement_mode: settlementMode,
  };
}

function settlementModeOf(order: Values): string {
  const named = text(firstNonEmpty(order.settlementMode, order.settlement_mode)).toLowerCase();
  if (named === SETTLEMENT_MODE_SOUTH_TO_NORTH || named === SETTLEMENT_MODE_REGIONAL) return named;
  const isNorth =
    [order.route, order.providerRoute, order.settlementRoute].includes("north") ||
    order.north_mode === true ||
    order.northMode === true;
  return isNorth ? SETTLEMENT_MODE_SOUTH_TO_NORTH : SETTLEMENT_MODE_REGIONAL;
}
