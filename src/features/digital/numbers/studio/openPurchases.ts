import { shortTime } from "../../../../lib/dates";
import { type OpenOrder, readOpenOrders } from "../../../../services/openOrders";
import type { PaidServiceName } from "../../../../services/paidServices";
import type { AccountScope } from "../../../../services/session/accountScope";

export const PURCHASE_SERVICE: PaidServiceName = "number";

/** An order whose reply was lost, so the app doesn't know whether the number was bought. */
export type OpenPurchase = Pick<OpenOrder, "summary" | "sentAt">;

export async function readOpenPurchases(scope: AccountScope): Promise<OpenPurchase[]> {
  return (await readOpenOrders(scope, PURCHASE_SERVICE)).filter(({ isPending }) => !isPending);
}

/** Names the open purchases and says how to finish them; empty if there are none. */
export function purchaseNotice(open: readonly OpenPurchase[]): string {
  if (!open.length) return "";
  const names = open.map(({ summary, sentAt }) => `${summary.what} (${shortTime(sentAt)})`);
  return `لم يتأكد شراء ${names.join("، و")}. للمتابعة اختر الخدمة نفسها والدولة نفسها، واضغط «شراء الرقم» ثم «متابعة السابق»، ولن تدفع مرتين.`;
}
