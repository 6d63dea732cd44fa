import { serialByKey } from "../../lib/serialQueue";
import { oncePerObject } from "../../lib/oncePerObject";
import { createSingleFlight } from "../../lib/singleFlight";
import { createStore } from "../../lib/store";
import { text } from "../../lib/text";
import { asRecord, parseJson } from "../../lib/values";
import { documentsFolder, fileInfo, readText } from "../../platform/files";
import { storage } from "../../platform/storage";
import { CONFIG } from "../../services/requests/config";
import {
  getAccountScope,
  isPersistentAccountScope,
  type AccountScope,
} from "../../services/session/accountScope";
import { parseDebtBackupPayloadStrict } from "./model/backup";
import {
  addDebtItemToLedger,
  addPaymentToLedger,
  archiveCustomerProfile,
  deleteCustomerDebtsKeepProfile,
  restoreCustomerProfile,
} from "./model/changes";
import { DEBT_MESSAGES, readEntriesInSteps, type DebtInput, type PaymentInput } from "./model/entries";
import { composeLedger, normalizeDebtLedger, type DebtLedger } from "./model/ledger";
import { mergeLedgers } from "./model/merge";
import { findPaymentCopies, withoutPaymentCopies } from "./model/paymentCopies";

/**
 * The agent's book of their own customers' debts: one a signed-in account, kept on this phone alone. Whose book it is
 * is asked before each reading and once more before each writing.
 */

const SIGN_IN_AGAIN = "سجل الدخول مجددًا لفتح سجل المديونية.";
const ACCOUNT_CHANGED = "تغير الحساب. أعد فتح سجل المديونية.";
const ACCOUNT_CHANGED_WHILE_SAVING = "تغير الحساب أثناء حفظ المديونية. أعد فتح السجل.";
const UNKNOWN_ACCOUNT = "تعذر تأكيد حساب سجل المديونية. أعد فتح السجل.";
const FOREIGN_LEDGER = "تعذر تأكيد ملكية سجل المديونية.";
const UNREADABLE_LEDGER = "سجل المديونية المحفوظ على هذا الهاتف تالف ولا يمكن قراءته.";
const NOT_SAVED = "تعذر حفظ دفتر الديون على الهاتف، وبقي كما كان. أفرغ بعض مساحة التخزين ثم أعد المحاولة.";
const NO_BACKUP_FILE = "لم يتم تحديد ملف النسخة الاحتياطية.";

const OLD_SETTINGS_KEY = "@sarvo_debt_settings";
/** Of versions that did not say whose debts they kept. They are left where they are. */
const UNASSIGNED_KEYS = ["@sarvo_debt_ledger", "@sarvo_debts"];
const UNASSIGNED_FILE = "sarvo-debts/debt-ledger.json";

const storageKey = (owner: AccountScope) => `@sarvo_debt_ledger_account_v1:${owner}`;
/** When the book was last saved: far quicker to read than a book of thousands of entries. */
const savedAtKey = (owner: AccountScope) => `@sarvo_debt_ledger_saved_at_v1:${owner}`;
const damagedKey = (owner: AccountScope) => `@sarvo_debt_ledger_damaged_v1:${owner}:${Date.now()}`;

/** The book as it was last read or saved, so that everything that shows debts shows the same. */
const held = createStore<{ ledger: DebtLedger | null }>({ ledger: null });
export const subscribeDebtLedger = held.subscribe;
export const heldDebtLedger = () => held.snapshot().ledger;

async function signedInOwner(expected?: AccountScope, refusal = ACCOUNT_CHANGED): Promise<AccountScope> {
  const user = parseJson((await storage.getItem(CONFIG.USER_INFO_KEY)) ?? "null");
  const owner = getAccountScope(asRecord(user));
  if (!isPersistentAccountScope(owner)) throw new Error(SIGN_IN_AGAIN);
  if (expected && expected !== owner) throw new Error(refusal);
  return owner;
}

function readLedger(value: unknown, owner: AccountScope): DebtLedger {
  // Never taken for an empty book, which the next debt would overwrite.
  if (!value) throw new Error(UNREADABLE_LEDGER);
  const ledger = normalizeDebtLedger(value);
  if (ledger.ownerKey !== owner) throw new Error(FOREIGN_LEDGER);
  return ledger;
}

async function loadOwnLedger(
  owner: AccountScope,
  prepare: (stored: unknown) => Promise<void> = async () => undefined,
): Promise<DebtLedger> {
  const savedAt = await storage.getItem(savedAtKey(owner));
  const known = heldDebtLedger();
  if (known?.ownerKey === owner && known.updatedAt === savedAt) return known;
  const stored = await storage.getItem(storageKey(owner));
  const value = stored ? parseJson(stored) : { ownerKey: owner };
  await prepare(value);
  // What was saved meanwhile is newer.
  if (heldDebtLedger() !== known) return loadOwnLedger(owner, prepare);
  const ledger = readLedger(value, owner);
  held.update({ ledger });
  return ledger;
}

const singleFlight = createSingleFlight();
const pause = () => new Promise<void>((resolve) => setTimeout(resolve, 0));

/** For all who look at the book. On a cheap phone a large one takes seconds, in which the person goes on typing. */
export async function loadDebtLedger(expectedOwner?: AccountScope): Promise<DebtLedger> {
  const owner = await signedInOwner(expectedOwner);
  const prepare = async (stored: unknown) => {
    await readEntriesInSteps(asRecord(stored), pause);
    await signedInOwner(owner);
  };
  return singleFlight(owner, () => loadOwnLedger(owner, prepare));
}

/** For changes, which must not wait: away from the screen, Android lets no timer run. */
const loadForChange = async (owner: AccountScope) => loadOwnLedger(await signedInOwner(owner));

/** The text of a list is made once: a payment leaves the thousands of debts beside it as they are. */
const listText = oncePerObject((list: object) => JSON.stringify(list));

function ledgerText({ customers, items, payments, ...head }: DebtLedger): string {
  const lists = `"customers":${listText(customers)},"items":${listText(items)},"payments":${listText(payments)}`;
  return `${JSON.stringify(head).slice(0, -1)},${lists}}`;
}

async function writeLedger(ledger: DebtLedger): Promise<DebtLedger> {
  const owner = text(ledger.ownerKey);
  if (!isPersistentAccountScope(owner)) throw new Error(ACCOUNT_CHANGED_WHILE_SAVING);
  await signedInOwner(owner, ACCOUNT_CHANGED_WHILE_SAVING);
  const saving = storage.multiSet([
    [storageKey(owner), ledgerText(ledger)],
    [savedAtKey(owner), ledger.updatedAt],
  ]);
  await saving.catch(() => {
    throw new Error(NOT_SAVED);
  });
  held.update({ ledger });
  storage.removeItem(OLD_SETTINGS_KEY).catch(() => undefined);
  return ledger;
}

interface Owned {
  ownerKey: AccountScope;
}

const inTurn = <T>(owner: AccountScope, task: () => Promise<T>) => serialByKey(storageKey(owner), task);

/** Takes the place of the whole stored book, with whatever was recorded since this one was read. */
export const saveDebtLedger = (ledger: DebtLedger & Owned) =>
  inTurn(ledger.ownerKey, () => writeLedger(composeLedger({ ...ledger, updatedAt: undefined })));

async function changeLedger(
  owner: AccountScope,
  change: (ledger: DebtLedger) => DebtLedger,
): Promise<DebtLedger> {
  if (!isPersistentAccountScope(owner)) throw new Error(UNKNOWN_ACCOUNT);
  return inTurn(owner, async () => writeLedger(change(await loadForChange(owner))));
}

export const addDebtItem = ({ ownerKey, ...debt }: DebtInput & Owned) =>
  changeLedger(ownerKey, (ledger) => addDebtItemToLedger(ledger, debt));

export const addPayment = ({ ownerKey, ...payment }: PaymentInput & Owned) =>
  changeLedger(ownerKey, (ledger) => addPaymentToLedger(ledger, payment));

export const archiveCustomer = (customerKey: string, owner: AccountScope) =>
  changeLedger(owner, (ledger) => archiveCustomerProfile(ledger, customerKey));

export const restoreCustomer = (customerKey: string, owner: AccountScope) =>
  changeLedger(owner, (ledger) => restoreCustomerProfile(ledger, customerKey));

export const deleteCustomerLedgerDebtsKeepProfile = (customerKey: string, owner: AccountScope) =>
  changeLedger(owner, (ledger) => deleteCustomerDebtsKeepProfile(ledger, customerKey));

async function readBackup(fileUri: string): Promise<DebtLedger> {
  if (!fileUri) throw new Error(NO_BACKUP_FILE);
  return parseDebtBackupPayloadStrict(await readText(fileUri).catch(() => ""));
}

/** The payments here that the file may hold, too, noted on another phone. */
export const findPaymentsInBackup = async (fileUri: string, owner: AccountScope) =>
  findPaymentCopies(await loadDebtLedger(owner), await readBackup(fileUri));

/**
 * Changes that are asked for while a backup is read wait for it, and are made to the book that comes of it. `copies`: the
 * ids of payments here that the file holds under other ones.
 */
export const importAndMergeDebtBackup = (
  fileUri: string,
  owner: AccountScope,
  copies: readonly string[] = [],
) =>
  inTurn(owner, async () => {
    const ledger = withoutPaymentCopies(await loadForChange(owner), copies);
    return writeLedger(mergeLedgers(ledger, await readBackup(fileUri)));
  });

/** Works for a damaged book too, which otherwise nothing could ever replace; its text is kept aside. */
export const importAndReplaceDebtBackup = (fileUri: string, owner: AccountScope) =>
  inTurn(owner, async () => {
    const backup = await readBackup(fileUri);
    // Any other program's list of customers can be read as a book in which nobody owes anything.
    if (!backup.items.length && !backup.payments.length) throw new Error(DEBT_MESSAGES.EMPTY_BACKUP);
    await loadOwnLedger(owner).catch(() => keepDamagedLedger(owner));
    return writeLedger(composeLedger({ ...backup, ownerKey: owner, updatedAt: undefined }));
  });

async function keepDamagedLedger(owner: AccountScope): Promise<void> {
  const stored = await storage.getItem(storageKey(owner));
  if (stored) await storage.setItem(damagedKey(owner), stored);
}

/** Whether an older version left debts on the phone that this account may want to bring in from a backup. */
export async function hasUnassignedLegacyDebt(owner: AccountScope): Promise<boolean> {
  await signedInOwner(owner);
  const keys = await storage.getAllKeys();
  if (keys.includes(storageKey(owner))) return false;
  if (UNASSIGNED_KEYS.some((key) => keys.includes(key))) return true;
  return documentsFolder ? (await fileInfo(documentsFolder + UNASSIGNED_FILE)).exists : false;
}
