import { rialsText } from "../../../lib/money";
import type { OrderSummary } from "../../../services/openOrders";
import { SETTLEMENT_MODE_SOUTH_TO_NORTH } from "../../../services/telecom/policyDocument";
import type { TelecomOrderRequest } from "./request";

/**
 * What the app calls the order when it asks about it later. Both sheets must use it: the question about a pending order is
 * only asked if the new order has the same summary.
 */
export function summaryOf(request: TelecomOrderRequest): OrderSummary {
  const { phone, amount, offerId, serviceName, expectedWalletAmount = 0 } = request;
  const parts = [
    offerId ? serviceName : `سداد رصيد ${rialsText(amount, 2)}`,
    request.payFromMobileBalance && "من رصيد الشريحة",
    request.settlementMode === SETTLEMENT_MODE_SOUTH_TO_NORTH && "عبر الشمال",
  ];
  return {
    what: parts.filter(Boolean).join(" "),
    forWhom: phone,
    price: expectedWalletAmount > 0 ? rialsText(expectedWalletAmount, 2) : "",
  };
}
