import { cacheFolder, writeText } from "../../platform/files";
import { storage } from "../../platform/storage";
import { noteServerDate } from "../../services/serverClock";
import { buildDebtBackupPayload } from "./model/backup";
import { aggregateLedgerCustomers } from "./model/summaries";
import {
  addDebtItem,
  addPayment,
  archiveCustomer,
  hasUnassignedLegacyDebt,
  heldDebtLedger,
  importAndMergeDebtBackup,
  importAndReplaceDebtBackup,
  loadDebtLedger,
  saveDebtLedger,
} from "./store";

/**
 * Must agree with the id that `beforeEach` signs in, as the store refuses a change for any other
 * owner.
 */
const OWNER = "account:agent-1";
const BOOK = `@sarvo_debt_ledger_account_v1:${OWNER}`;

const signIn = (unique_id: string) => storage.setItem("@sarvo_user_info", JSON.stringify({ unique_id }));
const sale = (customerName: string, amount: number, sourceId: string) => ({
  ownerKey: OWNER,
  customerName,
  amount,
  sourceId,
});
/**
 * Passes no owner, so it reads the book of whoever is signed in at that moment.
 */
const balances = async () =>
  Object.fromEntries(
    aggregateLedgerCustomers(await loadDebtLedger()).map(({ name, balance }) => [name, balance]),
  );

/**
 * Each call overwrites the same file, so a test has to finish with one backup before it makes the
 * next.
 */
async function backupFile(content: object): Promise<string> {
  const uri = `${cacheFolder}backup.json`;
  await writeText(uri, JSON.stringify(content));
  return uri;
}

beforeEach(async () => {
  await storage.multiRemove(await storage.getAllKeys());
  await signIn("agent-1");
});

test("simultaneous changes are all saved, and every reader gets the latest book", async () => {
  // All five start before any has finished. If each read the book and wrote it back on its own,
  // the last to write would erase the others.
  await Promise.all([
    addDebtItem(sale("سالم", 100, "1")),
    addDebtItem(sale("علي", 50, "2")),
    addPayment({ ownerKey: OWNER, customerName: "سالم", amount: 30 }),
    archiveCustomer("علي", OWNER),
    addDebtItem(sale("سالم", 5, "3")),
  ]);
  // For the first customer 100 + 5 − 30 = 75; archiving the second leaves the 50 he owes.
  expect(await balances()).toEqual({ سالم: 75, علي: 50 });
  // `toBe` asks for the very same object, so readers share one book and not equal copies.
  expect(heldDebtLedger()).toBe(await loadDebtLedger());
  expect(JSON.parse((await storage.getItem(BOOK)) ?? "")).toEqual(heldDebtLedger());
});

test("a book that another page has changed is read again before the next change", async () => {
  const ledger = await addDebtItem(sale("سالم", 70, "1"));
  const payments = [{ type: "payment", id: "p", customerName: "سالم", amount: 20, timestamp: 9000 }];
  const updatedAt = "2027-01-01T00:00:00.000Z";
  // Writes past the store, as another page would: the changed book and, under a separate key, the
  // time it was saved.
  await storage.multiSet([
    [BOOK, JSON.stringify({ ...ledger, payments, updatedAt })],
    [BOOK.replace("account_v1", "saved_at_v1"), updatedAt],
  ]);
  await addDebtItem(sale("علي", 5, "2"));
  // 70 − 20 = 50 shows that the payment written from outside was read before the new debt was
  // added.
  expect(await balances()).toEqual({ سالم: 50, علي: 5 });
});

describe("while a large book is read in steps", () => {
  /** Starts to read a large book, which then waits for `continueReading`. */
  async function beginReading() {
    // Enough entries to make the store pause with a timer, each of 1 rial, so that the whole comes
    // to 3,500.
    const items = Array.from({ length: 3500 }, (_, id) => ({
      ...sale("سالم", 1, `${id}`),
      type: "debt_item",
      id,
    }));
    await storage.setItem(BOOK, JSON.stringify({ ownerKey: OWNER, items }));
    let continueReading = () => {};
    // Keeps the callback of the first timer instead of running it, which holds the reading
    // halfway.
    const steps = jest.spyOn(globalThis, "setTimeout").mockImplementationOnce((next) => {
      continueReading = next;
      return 0 as unknown as ReturnType<typeof setTimeout>;
    });
    const reading = loadDebtLedger();
    // Each awaited read gives the loading a chance to go on, until it has asked for its timer.
    // Before that, `continueReading` is still the empty function, so it must not be returned
    // earlier.
    while (!steps.mock.calls.length) await storage.getItem(BOOK);
    steps.mockRestore();
    return { reading, continueReading };
  }

  test("a change that is saved meanwhile is kept", async () => {
    const { reading, continueReading } = await beginReading();
    const changed = await addDebtItem(sale("علي", 5, "new"));
    continueReading();
    // The reading began before the change, yet it must end with the changed book and not with the
    // older text it started from.
    expect(await reading).toBe(changed);
    expect(heldDebtLedger()).toBe(changed);
    expect(await balances()).toEqual({ سالم: 3500, علي: 5 });
  });

  test("the book is dropped if another account signs in", async () => {
    const { reading, continueReading } = await beginReading();
    await signIn("agent-2");
    const theirs = await loadDebtLedger();
    continueReading();
    // The late reading belongs to agent-1, so it rejects and doesn't replace the book held for
    // agent-2.
    await expect(reading).rejects.toThrow("تغير الحساب. أعد فتح سجل المديونية.");
    expect(heldDebtLedger()).toBe(theirs);
  });
});

test("a refused change leaves the book as it was", async () => {
  await expect(addDebtItem(sale("سالم", 0.004, "1"))).rejects.toThrow("مبلغ الدين غير صحيح.");
  // Nothing at all was written, not even an empty book.
  expect(await storage.getItem(BOOK)).toBeNull();
});

test("another account's book can't be read or written", async () => {
  const ledger = await addDebtItem(sale("سالم", 70, "1"));
  await expect(loadDebtLedger("account:agent-2")).rejects.toThrow("تغير الحساب. أعد فتح سجل المديونية.");
  // An owner that is no account gets a message of its own, different from that for a changed
  // account.
  await expect(addDebtItem({ ...sale("سالم", 1, "2"), ownerKey: "unbound" })).rejects.toThrow(
    "تعذر تأكيد حساب سجل المديونية. أعد فتح السجل.",
  );

  await signIn("agent-2");
  await expect(addDebtItem(sale("سالم", 1, "2"))).rejects.toThrow("تغير الحساب. أعد فتح سجل المديونية.");
  await expect(saveDebtLedger({ ...ledger, ownerKey: OWNER })).rejects.toThrow(
    "تغير الحساب أثناء حفظ المديونية. أعد فتح السجل.",
  );
  expect((await loadDebtLedger()).items).toEqual([]);

  // Puts agent-1's book under agent-2's key. The key alone doesn't prove ownership, so loading it
  // is refused.
  await storage.setItem("@sarvo_debt_ledger_account_v1:account:agent-2", JSON.stringify(ledger));
  await expect(loadDebtLedger()).rejects.toThrow("تعذر تأكيد ملكية سجل المديونية.");

  await storage.removeItem("@sarvo_user_info");
  await expect(loadDebtLedger()).rejects.toThrow("سجل الدخول مجددًا لفتح سجل المديونية.");
});

test("a change is not written after another account has signed in", async () => {
  const adding = addDebtItem(sale("سالم", 70, "1"));
  // One storage read lets the change get under way before the account switches. The message
  // expected below is the one for a switch during saving, not the one for a wrong owner at the
  // start.
  await storage.getItem(BOOK);
  await signIn("agent-2");
  await expect(adding).rejects.toThrow("تغير الحساب أثناء حفظ المديونية. أعد فتح السجل.");
  expect(await storage.getItem(BOOK)).toBeNull();
});

test("a backup of any account can be merged into the book or replace it", async () => {
  await addDebtItem(sale("سالم", 70, "1"));
  const elsewhere = { items: [{ type: "debt_item", id: "x", customerName: "علي", amount: 9 }] };
  const uri = await backupFile({ ...buildDebtBackupPayload(elsewhere), ownerKey: "account:other" });

  await importAndMergeDebtBackup(uri, OWNER);
  // Merging the same file twice must not double the debt: it stays 9, not 18.
  await importAndMergeDebtBackup(uri, OWNER);
  expect(await balances()).toEqual({ سالم: 70, علي: 9 });
  // The replacement is called first and takes effect first, so the first customer's 70 is gone
  // while the debt added right after it survives.
  await Promise.all([importAndReplaceDebtBackup(uri, OWNER), addDebtItem(sale("هدى", 4, "2"))]);
  expect(await balances()).toEqual({ علي: 9, هدى: 4 });
  await expect(importAndMergeDebtBackup("", OWNER)).rejects.toThrow("لم يتم تحديد ملف النسخة الاحتياطية.");
});

test.each([
  ["a damaged book", '{"ownerKey":"account:agent-1","items":[{"type":"debt_item"'],
  [
    "a later version's book",
    '{"ownerKey":"account:agent-1","schemaVersion":5,"items":[],"loans":[{"id":1}]}',
  ],
  ["a book with unknown lists", '{"ownerKey":"account:agent-1","entries":[{"id":1}]}'],
])("%s is never treated as empty; only a backup can replace it, and its text is kept", async (_, damaged) => {
  await storage.setItem(BOOK, damaged);
  const uri = await backupFile({ items: [{ type: "debt_item", customerName: "علي", amount: 9 }] });
  // Merging is refused like adding, since both need the old entries, which can't be read.
  for (const change of [
    () => addDebtItem(sale("سالم", 70, "1")),
    () => importAndMergeDebtBackup(uri, OWNER),
  ]) {
    await expect(change()).rejects.toThrow("سجل المديونية المحفوظ على هذا الهاتف تالف ولا يمكن قراءته.");
  }
  expect(await storage.getItem(BOOK)).toBe(damaged);

  await importAndReplaceDebtBackup(uri, OWNER);
  expect(await balances()).toEqual({ علي: 9 });
  const kept = (await storage.getAllKeys()).filter((key) => key.includes("damaged"));
  // Exactly one key holds the damaged text, unchanged, after the backup has taken its place.
  expect(await storage.multiGet(kept)).toEqual([[kept[0], damaged]]);
});

test("only the signed-in account's book can be replaced, and the file isn't read before that is known", async () => {
  // The path is empty, so an error about the account and not about the file shows which is checked
  // first.
  await expect(importAndReplaceDebtBackup("", "account:agent-2")).rejects.toThrow(
    "تغير الحساب. أعد فتح سجل المديونية.",
  );
  await storage.removeItem("@sarvo_user_info");
  await expect(importAndReplaceDebtBackup("", OWNER)).rejects.toThrow("سجل الدخول مجددًا لفتح سجل المديونية.");
});

test("entries typed on a phone whose clock is two days off have the right time", async () => {
  const now = Date.now();
  const clock = jest.spyOn(Date, "now").mockReturnValue(now + 2 * 24 * 60 * 60 * 1000);
  // The server's date arrives while the phone's clock is still wrong, which is how the store can
  // learn the difference. `toUTCString` drops the milliseconds, hence the tolerance of one second
  // below.
  noteServerDate(new Date(now).toUTCString());
  await addDebtItem(sale("سالم", 1000, "1"));
  const { items, payments } = await addPayment({ ownerKey: OWNER, customerName: "سالم", amount: 300 });
  clock.mockRestore();
  for (const { timestamp, createdAt } of [...items, ...payments]) {
    expect(Math.abs(timestamp - now)).toBeLessThan(1000);
    expect(Date.parse(createdAt)).toBe(timestamp);
  }
});

test("a file without debts replaces no book, and a full storage is named as the reason", async () => {
  await addDebtItem(sale("سالم", 70, "1"));
  const contacts = await backupFile({ customers: [{ name: "علي", phone: "771234567" }] });
  await expect(importAndReplaceDebtBackup(contacts, OWNER)).rejects.toThrow("لا توجد بيانات ديون صالحة");
  // Merging accepts the file that replacing has just refused: the customer is added and owes 0.
  await importAndMergeDebtBackup(contacts, OWNER);
  expect(await balances()).toEqual({ سالم: 70, علي: 0 });

  const uri = await backupFile(
    buildDebtBackupPayload({ items: [{ ...sale("علي", 9, "2"), type: "debt_item" }] }),
  );
  // Only writing several keys at once fails; reading still works, so both changes get as far as
  // saving.
  const full = jest.spyOn(storage, "multiSet").mockRejectedValue(new Error("database or disk is full"));
  const changes = [importAndMergeDebtBackup, importAndReplaceDebtBackup].map((change) => change(uri, OWNER));
  for (const change of changes)
    await expect(change).rejects.toThrow(/احذف من الهاتف صورًا أو فيديوهات لا تحتاجها/);
  full.mockRestore();
  // The second customer still owes 0 and not the 9 of the backup, so the failed saves left no
  // trace in the book that readers get.
  expect(await balances()).toEqual({ سالم: 70, علي: 0 });
});

test("debts that an older version left are noticed until the account has a book of its own", async () => {
  expect(await hasUnassignedLegacyDebt(OWNER)).toBe(false);
  // Even an empty list counts as debts left behind, as the key is there.
  await storage.setItem("@sarvo_debts", "[]");
  expect(await hasUnassignedLegacyDebt(OWNER)).toBe(true);
  await addDebtItem(sale("سالم", 70, "1"));
  expect(await hasUnassignedLegacyDebt(OWNER)).toBe(false);
  // Starting a book of one's own neither deletes nor changes the old entry; it only ends the
  // notice.
  expect(await storage.getItem("@sarvo_debts")).toBe("[]");
});
