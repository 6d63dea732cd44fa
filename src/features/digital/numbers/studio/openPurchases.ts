import { shortTime } from "../../../../lib/dates";
import { type OpenOrder, readOpenOrders } from "../../../../services/openOrders";
import type { PaidServiceName } from "../../../../services/paidServices";
import type { AccountScope } from "../../../../services/session/accountScope";

export const PURCHASE_SERVICE: PaidServiceName = "number";

/** An order whose reply was lost, so the app doesn't know whether the number was bought. */
export type OpenPurchase = Pick<OpenOrder, "summary" | "sentAt" | "isRepeatRefused">;

export async function readOpenPurchases(scope: AccountScope): Promise<OpenPurchase[]> {
  return (await readOpenOrders(scope, PURCHASE_SERVICE)).filter(({ isPending }) => !isPending);
}

const RESUME =
  "للمتابعة اختر الخدمة نفسها والدولة نفسها، واضغط «شراء الرقم» ثم «متابعة السابق»، ولن تدفع مرتين. وإن كان الرقم في «أرقامي» فلا حاجة للمتابعة.";
const LOOK_FIRST = "ربما تم دفعه، فابحث عنه في «أرقامي» قبل أن تشتري رقمًا جديدًا.";

/** Names the open purchases and says what to do about them; empty if there are none. */
export function purchaseNotice(open: readonly OpenPurchase[]): string {
  const lost = open.filter(({ isRepeatRefused }) => !isRepeatRefused);
  const refused = open.filter(({ isRepeatRefused }) => isRepeatRefused);
  return [noticeAbout(lost, RESUME), noticeAbout(refused, LOOK_FIRST)].filter(Boolean).join("\n");
}

function noticeAbout(purchases: readonly OpenPurchase[], advice: string): string {
  const names = purchases.map(({ summary, sentAt }) => `${summary.what} (${shortTime(sentAt)})`);
  return names.length ? `لم يتأكد شراء ${names.join("، و")}. ${advice}` : "";
}
