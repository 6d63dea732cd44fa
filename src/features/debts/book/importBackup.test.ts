/*
 * Plays whole imports of a backup from another phone, from the picked file to the saved balances.
 * The picker is mocked, while the alerts, the file and the store are used through their own
 * functions. `importWith` starts an import, answers its questions in order and reads the balances
 * back from the store. The answers must match the questions in number and order, so the tests also
 * fix which questions are asked.
 */
import { alertQueue, answerAlert } from "../../../platform/alert";
import { cacheFolder, writeText } from "../../../platform/files";
import { pickDocument } from "../../../platform/pickers";
import { storage } from "../../../platform/storage";
import { buildDebtBackupPayload } from "../model/backup";
import { addDebtItemToLedger, addPaymentToLedger } from "../model/changes";
import { aggregateLedgerCustomers } from "../model/summaries";
import {
  addPayment,
  findPaymentsInBackup,
  importAndMergeDebtBackup,
  importAndReplaceDebtBackup,
  loadDebtLedger,
  saveDebtLedger,
} from "../store";
import type { DebtAccountLedger } from "../useDebtAccountLedger";
import { importBackup } from "./importBackup";

jest.mock("../../../platform/pickers", () => ({ pickDocument: jest.fn() }));

const OWNER = "account:agent-1";
/**
 * The fixed id makes this the same sale on both phones, so a merge counts its 1000 once.
 */
const SALE = { customerName: "سالم", amount: 1000, id: "sale" };

/** Both phones have the sale and a payment of 700. The other one has also sold something to another customer. */
beforeEach(async () => {
  // The same agent as in `OWNER`; set before the store is used.
  await storage.setItem("@sarvo_user_info", JSON.stringify({ unique_id: "agent-1" }));
  const known = addDebtItemToLedger({}, SALE);
  await saveDebtLedger({ ...known, ownerKey: OWNER });
  await addPayment({ ownerKey: OWNER, customerName: "سالم", amount: 700 });
  // Records the payment a second time, starting from the ledger before the first. The phone and
  // the file thus hold separate records of the same amount, which is what the agent is asked
  // about.
  const paid = addPaymentToLedger(known, { customerName: "سالم", amount: 700 });
  const theirs = addDebtItemToLedger(paid, { customerName: "هدى", amount: 250 });
  const uri = `${cacheFolder}other-phone.json`;
  await writeText(uri, JSON.stringify(buildDebtBackupPayload(theirs)));
  // Only the address of the file is given, as the import reads nothing else of the picked
  // document.
  jest.mocked(pickDocument).mockResolvedValue({ uri } as Awaited<ReturnType<typeof pickDocument>>);
});

/**
 * Drops invisible direction marks and makes no-break spaces ordinary, so expected texts can be
 * typed plainly. The range also holds visible signs such as "•", which an expected text must leave
 * out.
 */
const plain = (shown: string) => shown.replace(/[\u2000-\u206f]/g, "").replaceAll("\u00a0", " ");

/** Imports with these answers. Returns the questions, the final message and the balances. */
async function importWith(...answers: string[]) {
  // Has only what the import uses. The ledger is read afresh for each import, as it decides which
  // questions are asked.
  const book = {
    ledger: await loadDebtLedger(),
    findPaymentsInBackup: (uri: string) => findPaymentsInBackup(uri, OWNER),
    importAndMergeDebtBackup: (uri: string, copies?: string[]) =>
      importAndMergeDebtBackup(uri, OWNER, copies),
    importAndReplaceDebtBackup: (uri: string) => importAndReplaceDebtBackup(uri, OWNER),
  } as DebtAccountLedger;
  // Not awaited yet: the import waits for the answers given below, so awaiting it here would never
  // end.
  const imported = importBackup(book);
  const questions: string[] = [];
  for (const answer of answers) {
    // A question appears only after asynchronous work, so this looks again every 5 ms. If it never
    // comes, the test runs into its time limit.
    while (!alertQueue.snapshot().alerts.length) await new Promise((resolve) => setTimeout(resolve, 5));
    const [alert] = alertQueue.snapshot().alerts;
    questions.push(plain(alert!.message));
    // Throws if the alert has no button with this text, so a wrong order of answers fails here.
    answerAlert(alert!, alert!.buttons.find(({ text }) => text === answer)!.onPress);
  }
  // Ends only if no question is left open. One question more than there are answers makes the test
  // time out.
  const message = plain(await imported);
  // Read from the store, so the balances are those that were saved. An excess counts as negative:
  // 400 overpaid gives -400.
  const customers = aggregateLedgerCustomers(await loadDebtLedger());
  return {
    questions,
    message,
    owed: Object.fromEntries(customers.map((c) => [c.name, c.balance - c.excess])),
  };
}

test("the agent decides whether a payment recorded on both phones counts twice, and sees the changed balances", async () => {
  const twice = await importWith("دمج", "احسبها مرتين");
  // 1000 - 700 - 700 = -400, so the customer who owed 300 is now owed 400.
  expect(twice.owed).toEqual({ سالم: -400, هدى: 250 });
  expect(twice.message).toMatch(/سالم: كان عليه 300 ر\.ي، وصار له 400 ر\.ي/);
  expect(twice.message).toMatch(/هدى: كان 0 ر\.ي، وصار عليه 250 ر\.ي/);
});

test("a payment that was counted once is not asked about again", async () => {
  const once = await importWith("دمج", "احسبها مرة واحدة");
  expect(once.owed).toEqual({ سالم: 300, هدى: 250 });
  expect(once.message).not.toContain("سالم");
  // The same file again with a single answer: a second question about the payment would leave the
  // import waiting.
  expect((await importWith("دمج")).message).toContain("لم يتغير رصيد أي عميل");
});

// The first case cancels the choice of way, the second the question about the payment. Both come
// before anything is written.
test.each([[["إلغاء"]], [["دمج", "إلغاء"]]])("an import cancelled by %j changes nothing", async (answers) => {
  expect(await importWith(...answers)).toMatchObject({ message: "", owed: { سالم: 300 } });
});

test("a book with debts is replaced only after a second question, which says what would be deleted", async () => {
  const { questions, message, owed } = await importWith("استبدال", "إلغاء");
  // One sale and one payment are on this phone: 1000 - 700 = 300.
  expect(questions[1]).toMatch(/عمليات الدين \(1\) والدفعات \(1\) والمستحق 300 ر\.ي/);
  expect([message, owed]).toEqual(["", { سالم: 300 }]);
  expect((await importWith("استبدال", "حذف واستبدال")).owed).toEqual({ سالم: 300, هدى: 250 });
});

test("a file that can't be read is named as the problem, not the book on the phone", async () => {
  jest.mocked(pickDocument).mockRejectedValue(new Error("Failed to read the selected document"));
  // No answers are given, as the import fails before its first question.
  await expect(importWith()).rejects.toThrow("حدث خطأ أثناء اختيار ملف النسخة الاحتياطية.");
});
