import type { NetworkKey } from "../../../services/telecom/operators";
import type { TelecomOrderDraft } from "./draft";
import { settlementMode, type OrderAmounts } from "./pricing";

/** The body of a recharge or package order, from whichever sheet; fields without a value are not sent. */
export interface TelecomOrderRequest {
  network: NetworkKey | null;
  /** The local number of 9 digits. */
  phone: string;
  amount: number;
  baseAmount: number;
  serviceName: string;
  /** The line itself pays for its package, not the wallet. */
  payFromMobileBalance: boolean;
  /** If false, the server may warn of a duplicate. True once the agent has confirmed the order after such a warning. */
  force_recharge?: boolean;
  settlementMode: string;
  expectedWalletAmount?: number;
  policyRevision: number;
  rechargeMode?: string;
  offerId?: string;
  actionType?: string;
}

interface ConfirmedOrder {
  draft: TelecomOrderDraft;
  network: NetworkKey | null;
  phone: string;
  amounts: OrderAmounts;
  northRate: number;
  isPaidFromSim: boolean;
}

export function buildPayload(order: ConfirmedOrder, force = false): TelecomOrderRequest {
  const { draft, amounts } = order;
  const payFromMobileBalance = !draft.isRecharge && order.isPaidFromSim;
  return {
    network: order.network,
    phone: order.phone,
    amount: amounts.nominalAmount,
    baseAmount: amounts.nominalAmount,
    serviceName: draft.name,
    payFromMobileBalance,
    force_recharge: force,
    settlementMode: settlementMode(order.northRate),
    policyRevision: amounts.policyRevision,
    ...(payFromMobileBalance ? {} : { expectedWalletAmount: amounts.expectedWalletAmount }),
    ...(draft.isRecharge
      ? { rechargeMode: draft.rechargeMode }
      : { offerId: draft.offerId, actionType: draft.actionType || "activate" }),
  };
}
