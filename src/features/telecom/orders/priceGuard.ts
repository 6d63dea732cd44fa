/*
 * Reads the price that the server names when it refuses the one in the order. The result has the
 * draft's own fields and can replace the old price in it.
 */
import { parseMoney } from "../../../lib/money";
import { toNumber } from "../../../lib/numbers";
import { asRecord, firstPresent } from "../../../lib/values";
import type { TelecomOrderDraft } from "./draft";
import type { TelecomOrderReply } from "./reply";

/**
 * All four fields are required, so no part of the old price can remain.
 */
type NewPrice = Required<
  Pick<TelecomOrderDraft, "expectedWalletAmount" | "walletPreview" | "policyRevision" | "isServerPrice">
>;

/** The new price in a reply that refused the old one; null if it has none. */
export function readNewPrice(reply: TelecomOrderReply, currentRevision: number): NewPrice | null {
  const price = parseMoney(firstPresent(reply.newWalletAmount, reply.walletAmount));
  if (price <= 0) return null;
  const { revision } = asRecord(reply.telecomPolicy);
  // The reply's own revision goes first, then that of the policy sent with it, then the current
  // one.
  return {
    expectedWalletAmount: price,
    walletPreview: price,
    policyRevision: toNumber(firstPresent(reply.policyRevision, revision, currentRevision)),
    isServerPrice: true,
  };
}
