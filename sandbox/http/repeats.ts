import { perAccount } from "../state/accounts";
import { text } from "./body";
import type { Call } from "./endpoints";
import { refuse } from "./replies";

/**
 * What an order gets whose `client_trx_id` was used already. Only the first kind does what the README asks for:
 *
 * | kind      | reply
 * |-----------|------------------------------------------------------------------------------
 * | first     | the order's first result
 * | refused   | a refusal
 * | duplicate | `RC` 88, the warning about a recent equal order
 * | price     | a changed price or an ended quote, as the server looks at these first
 * | running   | once a refusal, as if the first request were still running; then the first result
 */
export const REPEAT_KINDS = ["first", "refused", "duplicate", "price", "running"] as const;

export const repeatsOf = perAccount(() => ({
  kind: "first" as (typeof REPEAT_KINDS)[number],
  /** By path and `client_trx_id`: how often the order has arrived. */
  arrivals: new Map<string, number>(),
}));

const ORDER_PATH = /\/(recharge|package|execute|order|create|send|generate)$/;

/** Refuses a repeated order if the account's switch says so. */
export function checkRepeat({ account, path, body }: Pick<Call, "account" | "path" | "body">): void {
  const id = text(body.client_trx_id);
  if (!id || !ORDER_PATH.test(path)) return;
  const { kind, arrivals } = repeatsOf(account);
  const order = `${path} ${id}`;
  const earlier = arrivals.get(order) ?? 0;
  arrivals.set(order, earlier + 1);
  if (earlier === 0) return;
  if (kind === "refused") refuse("رقم الطلب مستخدم.", {}, 400);
  if (kind === "duplicate") refuse("يوجد طلب مماثل حديث.", { RC: 88, code: "duplicate_warning" });
  if (kind === "price") refusePrice(path, body.expectedWalletAmount);
  if (kind === "running" && earlier === 1) refuse("لا يمكن تنفيذ الطلب الآن.", {}, 400);
}

function refusePrice(path: string, newWalletAmount: unknown): never {
  if (path.startsWith("/api/telecom/")) {
    refuse("تغيّر سعر العملية.", { errorCode: "PRICE_CHANGED", newWalletAmount });
  }
  if (path === "/api/crypto/v2/send") refuse("crypto_send_quote_invalid_or_expired");
  if (path.startsWith("/api/crypto/")) refuse("fx_quote_invalid_or_expired");
  return refuse("انتهت صلاحية السعر. اطلب سعرًا جديدًا.", {}, 400);
}
