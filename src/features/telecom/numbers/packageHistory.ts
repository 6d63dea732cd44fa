import { positiveNumber, toNumber } from "../../../lib/numbers";
import { firstText, text } from "../../../lib/text";
import { firstPresent, type Values } from "../../../lib/values";
import type { NetworkKey } from "../../../services/telecom/operators";

/** A package that a number received, from the operations log. */
export interface PackageHistoryItem {
  historyKey: string;
  phone: string;
  network: NetworkKey;
  name: string;
  serviceName: string;
  pkgName: string;
  offerId: string;
  actionType: "renew" | "activate";
  /** The price paid at that time. Today's is in the catalogue. */
  historyAmount: number;
  amount: 0;
  timestamp: number;
}

/** The operator's code of a package. Later fields aren't read if an earlier one is empty. */
export function readOfferId(source: Values): string {
  const offerId = firstPresent(
    source.offerId,
    source.offer_id,
    source.OFFER_ID,
    source.offerid,
    source.packageCode,
    source.package_code,
    source.serviceCode,
    source.service_code,
    source.productCode,
    source.product_code,
    source.productId,
    source.product_id,
  );
  return text(offerId || "");
}

export function getTransactionAmount(operation: Values): number {
  return positiveNumber(
    firstPresent(
      operation.amount,
      operation.total,
      operation.finalAmount,
      operation.final_amount,
      operation.price,
      operation.cost,
      operation.paidAmount,
      operation.paid_amount,
    ),
  );
}

/** True if the operation sold a package, not balance. In the log, `operationKind` can also be the category. */
export function isPackageHistoryTransaction(operation: Values): boolean {
  const kinds = [operation.operationKind, operation.operation_kind].map((kind) => text(kind).toLowerCase());
  const label = firstText(operation.operationLabel, operation.operation_label, operation.type);
  const offerId = readOfferId(operation);
  return (
    !["", "undefined", "null"].includes(offerId) && !kinds.includes("recharge") && !label.includes("رصيد")
  );
}

export function normalizePackageHistoryItem(
  operation: Values,
  phone: string,
  network: NetworkKey,
  timestamp: unknown,
): PackageHistoryItem | null {
  const offerId = readOfferId(operation);
  const name = firstText(
    operation.pkgName,
    operation.serviceName,
    operation.service_name,
    operation.package_name,
    operation.name,
  );
  if (!offerId || !name) return null;

  const actionType = firstText(operation.actionType, operation.action_type).toLowerCase();
  return {
    historyKey: `${network}:offer:${offerId}`,
    phone,
    network,
    name,
    serviceName: name,
    pkgName: name,
    offerId,
    actionType: actionType === "renew" ? "renew" : "activate",
    historyAmount: getTransactionAmount(operation),
    amount: 0,
    timestamp: toNumber(timestamp),
  };
}
