import { serialByKey } from "../../lib/serialQueue";
import { storage } from "../../platform/storage";
import { CONFIG } from "../../services/requests/config";
import {
  getAccountScope,
  isPersistentAccountScope,
  type AccountScope,
} from "../../services/session/accountScope";
import { asRecord } from "../../lib/values";
import type { DebtInput } from "./entries";
import { addDebtItemToLedger, normalizeDebtLedger, type DebtLedger } from "./ledger";

/** The agent's book of their own customers' debts: one a signed-in account, kept on this phone alone. */

const SIGN_IN_AGAIN = "سجل الدخول مجددًا لفتح سجل المديونية.";
const ACCOUNT_CHANGED = "تغير الحساب. أعد فتح سجل المديونية.";
const FOREIGN_LEDGER = "تعذر تأكيد ملكية سجل المديونية.";
const UNKNOWN_ACCOUNT = "تعذر تأكيد حساب سجل المديونية. أعد فتح السجل.";
const ACCOUNT_CHANGED_WHILE_SAVING = "تغير الحساب أثناء حفظ المديونية. أعد فتح السجل.";

const storageKey = (owner: AccountScope) => `@sarvo_debt_ledger_account_v1:${owner}`;

async function signedInOwner(expected?: AccountScope, refusal = ACCOUNT_CHANGED): Promise<AccountScope> {
  const user: unknown = JSON.parse((await storage.getItem(CONFIG.USER_INFO_KEY)) ?? "null");
  const owner = getAccountScope(asRecord(user));
  if (!isPersistentAccountScope(owner)) throw new Error(SIGN_IN_AGAIN);
  if (expected && expected !== owner) throw new Error(refusal);
  return owner;
}

/** The book as it was last read or saved. It grows too large to be read anew for each number that is entered. */
let held: DebtLedger | null = null;

/** Fails rather than taking a book that cannot be read for an empty one, which the next debt would overwrite. */
async function readStoredLedger(owner: AccountScope): Promise<DebtLedger> {
  const stored = await storage.getItem(storageKey(owner));
  const ledger = normalizeDebtLedger(stored ? JSON.parse(stored) : { ownerKey: owner });
  if (ledger.ownerKey !== owner) throw new Error(FOREIGN_LEDGER);
  held = ledger;
  return ledger;
}

export async function loadDebtLedger(expectedOwner?: AccountScope): Promise<DebtLedger> {
  const owner = await signedInOwner(expectedOwner);
  return held?.ownerKey === owner ? held : readStoredLedger(owner);
}

/** Adds a debt to the account's book and resolves to the saved book. */
export async function addDebtItem({
  ownerKey,
  ...debt
}: DebtInput & { ownerKey: AccountScope }): Promise<DebtLedger> {
  if (!isPersistentAccountScope(ownerKey)) throw new Error(UNKNOWN_ACCOUNT);
  return serialByKey(storageKey(ownerKey), async () => {
    await signedInOwner(ownerKey);
    const ledger = addDebtItemToLedger(await readStoredLedger(ownerKey), debt);
    await signedInOwner(ownerKey, ACCOUNT_CHANGED_WHILE_SAVING);
    await storage.setItem(storageKey(ownerKey), JSON.stringify(ledger));
    held = ledger;
    return ledger;
  });
}
