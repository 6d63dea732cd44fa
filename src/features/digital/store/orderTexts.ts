import { ownValue } from "../../../lib/values";
import { text } from "../../../lib/text";
import type { StatusMeta } from "../statusMeta";
import type { OzmoStoreOrder } from "./ordering/order";

const METAS: Readonly<Record<string, StatusMeta>> = {
  completed: { label: "مكتمل", icon: "checkmark-circle", tone: "success" },
  refunded: { label: "مسترجع", icon: "return-down-back", tone: "muted" },
  // Not shown as free of charge: a confirmation that is still being sent will charge the wallet.
  quoted: { label: "بانتظار التأكيد", icon: "time", tone: "muted" },
};

const FAILURES: Readonly<Record<string, string>> = {
  ozmostore_provider_maintenance: "النظام يخضع لصيانة.",
  ozmostore_out_of_stock: "الخدمة غير متوفرة حاليًا.",
};

export const statusMeta = ({ status }: OzmoStoreOrder): StatusMeta =>
  ownValue(METAS, status) ?? { label: "قيد التحقق", icon: "time", tone: "muted" };

export function refundText({ failureCode }: OzmoStoreOrder): string {
  const failure = ownValue(FAILURES, text(failureCode));
  return failure ? `${failure} تم استرجاع المبلغ.` : "تم الاسترجاع.";
}

/** The number by which support finds the operation; empty if the order has none. */
export function publicReference({ publicReference: reference }: OzmoStoreOrder): string {
  return /^[5-9]\d{9}$/.test(text(reference)) ? text(reference) : "";
}
