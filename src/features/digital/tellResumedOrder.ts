import { showAlert } from "../../platform/alert";

/** For who meant to buy twice: what is shown now is the order whose reply was lost before. */
export function tellResumedOrder(): void {
  showAlert("تم تأكيد الطلب السابق", "اكتمل الطلب الذي انقطع الاتصال أثناءه، ونُفذ مرة واحدة فقط.");
}
