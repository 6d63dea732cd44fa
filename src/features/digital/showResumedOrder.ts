import { showAlert } from "../../platform/alert";

/** Says that the outcome on the screen is that of the earlier order, in case the agent meant to buy twice. */
export function showResumedOrder(): void {
  showAlert("تم تأكيد الطلب السابق", "اكتمل الطلب السابق، وقد نُفذ مرة واحدة فقط.");
}
