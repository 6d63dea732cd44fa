import { forgetPaidAttempt, openPaidAttempt } from "../services/paidAttempts";
import type { AccountScope } from "../services/session/accountScope";
import { captureOwner } from "../services/session/owner";
import { askWhichOrder } from "./askWhichOrder";

/** @deprecated `payOnce` asks this itself. */
export async function mayPay(scope: AccountScope, order: unknown, target = ""): Promise<boolean> {
  const owner = captureOwner();
  // Without a storage that answers, the attempt itself refuses to go out.
  const open = await openPaidAttempt(scope, order).catch(() => null);
  if (!open) return true;

  const choice = await askWhichOrder(scope, open, target);
  if (choice === "cancel" || !owner.isCurrent()) return false;
  if (choice === "new") await forgetPaidAttempt(scope, order);
  return true;
}
