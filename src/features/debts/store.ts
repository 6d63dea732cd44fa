import { serialByKey } from "../../lib/serialQueue";
import { oncePerObject } from "../../lib/oncePerObject";
import { createSingleFlight } from "../../lib/singleFlight";
import { sleep } from "../../lib/sleep";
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
import { DEBT_MESSAGES, readInSteps, type DebtInput, type PaymentInput } from "./model/entries";
import { composeLedger, isKnownLedger, normalizeDebtLedger, type DebtLedger } from "./model/ledger";
import { mergeLedgers } from "./model/merge";
import { findPaymentCopies, withoutPaymentCopies } from "./model/paymentCopies";

/**
 * The debts of the agent's own customers: one book per account, stored only on this phone. The signed-in account is
 * checked before each read, and again before each write.
 */

const SIGN_IN_AGAIN = "سجل الدخول مجددًا لفتح سجل المديونية.";
const ACCOUNT_CHANGED = "تغير الحساب. أعد فتح سجل المديونية.";
const ACCOUNT_CHANGED_WHILE_SAVING = "تغير الحساب أثناء حفظ المديونية. أعد فتح السجل.";
const UNKNOWN_ACCOUNT = "تعذر تأكيد حساب سجل المديونية. أعد فتح السجل.";
const FOREIGN_LEDGER = "تعذر تأكيد ملكية سجل المديونية.";
const UNREADABLE_LEDGER = "سجل المديونية المحفوظ على هذا الهاتف تالف ولا يمكن قراءته.";
const NOT_SAVED =
  "تعذر حفظ دفتر الديون على الهاتف، وبقي كما كان. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها ثم أعد المحاولة.";
const NO_BACKUP_FILE = "لم يتم تحديد ملف النسخة الاحتياطية.";

const OLD_SETTINGS_KEY = "@sarvo_debt_settings";
/** From versions that didn't store the owner of the debts. The app never changes them. */
const UNASSIGNED_KEYS = ["@sarvo_debt_ledger", "@sarvo_debts"];
const UNASSIGNED_FILE = "sarvo-debts/debt-ledger.json";

const storageKey = (owner: AccountScope) => `@sarvo_debt_ledger_account_v1:${owner}`;
/** When the book was last saved. Shows without reading a large book whether it has changed. */
const savedAtKey = (owner: AccountScope) => `@sarvo_debt_ledger_saved_at_v1:${owner}`;
const damagedKey = (owner: AccountScope) => `@sarvo_debt_ledger_damaged_v1:${owner}:${Date.now()}`;

/** The book as last read or saved. All screens read it here, so they show the same debts. */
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
  // If it counted as an empty book, the next debt would overwrite it.
  if (!isKnownLedger(value)) throw new Error(UNREADABLE_LEDGER);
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
  const value = stored ? parseJson(stored) : { ownerKey: owner, items: [] };
  await prepare(value);
  // Another task has read or saved the book meanwhile, so this copy may be outdated.
  if (heldDebtLedger() !== known) return loadOwnLedger(owner, prepare);
  const ledger = readLedger(value, owner);
  held.update({ ledger });
  return ledger;
}

const singleFlight = createSingleFlight();

/** For showing the book. On a cheap phone a large one takes seconds, so it is read in steps while the agent types. */
export async function loadDebtLedger(expectedOwner?: AccountScope): Promise<DebtLedger> {
  const owner = await signedInOwner(expectedOwner);
  const prepare = async (stored: unknown) => {
    await readInSteps(asRecord(stored), () => sleep(0));
    await signedInOwner(owner);
  };
  return singleFlight(owner, () => loadOwnLedger(owner, prepare));
}

/** For changes. Reads without pauses, as Android runs no timers while the app is in the background. */
const loadForChange = async (owner: AccountScope) => loadOwnLedger(await signedInOwner(owner));

/** Cached per list: a payment leaves the list with thousands of debts unchanged. */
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

/** Replaces the whole stored book, including entries that were recorded since this one was read. */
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

/** The payments here that the file may also contain, recorded on another phone. */
export const findPaymentsInBackup = async (fileUri: string, owner: AccountScope) =>
  findPaymentCopies(await loadDebtLedger(owner), await readBackup(fileUri));

/**
 * Changes that are requested meanwhile wait and are applied to the merged book. `copies`: the ids of payments here that
 * the file contains with other ids.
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

/** Also replaces a damaged book, as nothing else can. Its text is stored under another key. */
export const importAndReplaceDebtBackup = (fileUri: string, owner: AccountScope) =>
  inTurn(owner, async () => {
    await signedInOwner(owner);
    const backup = await readBackup(fileUri);
    // Another program's list of customers would be read as a book without debts.
    if (!backup.items.length && !backup.payments.length) throw new Error(DEBT_MESSAGES.EMPTY_BACKUP);
    await loadOwnLedger(owner).catch(() => keepDamagedLedger(owner));
    return writeLedger(composeLedger({ ...backup, ownerKey: owner, updatedAt: undefined }));
  });

async function keepDamagedLedger(owner: AccountScope): Promise<void> {
  const stored = await storage.getItem(storageKey(owner));
  if (stored) await storage.setItem(damagedKey(owner), stored);
}

/** True if an older version left debts on the phone and this account has no book yet. */
export async function hasUnassignedLegacyDebt(owner: AccountScope): Promise<boolean> {
  await signedInOwner(owner);
  const keys = await storage.getAllKeys();
  if (keys.includes(storageKey(owner))) return false;
  if (UNASSIGNED_KEYS.some((key) => keys.includes(key))) return true;
  return documentsFolder ? (await fileInfo(documentsFolder + UNASSIGNED_FILE)).exists : false;
}
