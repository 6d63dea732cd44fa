import {
  normalizeTelecomPhone,
  resolveNetworkFromData,
  type NetworkKey,
} from "../../../services/telecom/operators";
import type { TelecomPolicy } from "../../../services/telecom/policyDocument";
import type { OrderPhone, TelecomOrderDraft } from "./draft";
import {
  activeNorthRate,
  orderAmounts,
  type NorthSwitch,
  type OrderAmounts,
  type OrderTerms,
} from "./pricing";

/** The order as the sheet shows it: whom it is for, what it costs, and on what terms. */
export interface OrderInHand {
  draft: TelecomOrderDraft;
  phone: string;
  network: NetworkKey | null;
  terms: OrderTerms;
  amounts: OrderAmounts;
  /** The line's own balance can pay for this order. */
  isSimPaymentOffered: boolean;
}

interface OrderSurroundings extends NorthSwitch {
  phoneData: OrderPhone;
  accountType: string;
  policy: TelecomPolicy;
}

export function readOrder(draft: TelecomOrderDraft, surroundings: OrderSurroundings): OrderInHand {
  const { phoneData, accountType, policy } = surroundings;
  const phone = normalizeTelecomPhone(phoneData.phone || phoneData.target_num || phoneData.number);
  const network = resolveNetworkFromData(phoneData, phone);
  const terms = { policy, accountType, northRate: activeNorthRate(surroundings) };
  return {
    draft,
    phone,
    network,
    terms,
    amounts: orderAmounts(draft, terms),
    isSimPaymentOffered: network === "ym" && !draft.isRecharge,
  };
}
