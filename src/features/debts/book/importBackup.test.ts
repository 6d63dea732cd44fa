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
const SALE = { customerName: "سالم", amount: 1000, id: "sale" };

/** Both phones know the sale; the other one has noted a payment and sold something to somebody else. */
beforeEach(async () => {
  await storage.setItem("@sarvo_user_info", JSON.stringify({ unique_id: "agent-1" }));
  const known = addDebtItemToLedger({}, SALE);
  await saveDebtLedger({ ...known, ownerKey: OWNER });
  await addPayment({ ownerKey: OWNER, customerName: "سالم", amount: 700 });
  const paid = addPaymentToLedger(known, { customerName: "سالم", amount: 700 });
  const theirs = addDebtItemToLedger(paid, { customerName: "هدى", amount: 250 });
  const uri = `${cacheFolder}other-phone.json`;
  await writeText(uri, JSON.stringify(buildDebtBackupPayload(theirs)));
  jest.mocked(pickDocument).mockResolvedValue({ uri } as Awaited<ReturnType<typeof pickDocument>>);
});

const plain = (shown: string) => shown.replace(/[\u2000-\u206f]/g, "").replaceAll("\u00a0", " ");

/** Imports with these answers; gives the questions, what was told and what is owed then. */
async function importWith(...answers: string[]) {
  const book = {
    ledger: await loadDebtLedger(),
    findPaymentsInBackup: (uri: string) => findPaymentsInBackup(uri, OWNER),
    importAndMergeDebtBackup: (uri: string, copies?: string[]) =>
      importAndMergeDebtBackup(uri, OWNER, copies),
    importAndReplaceDebtBackup: (uri: string) => importAndReplaceDebtBackup(uri, OWNER),
  } as DebtAccountLedger;
  const imported = importBackup(book);
  const questions: string[] = [];
  for (const answer of answers) {
    while (!alertQueue.snapshot().alerts.length) await new Promise((resolve) => setTimeout(resolve, 5));
    const [alert] = alertQueue.snapshot().alerts;
    questions.push(plain(alert!.message));
    answerAlert(alert!, alert!.buttons.find(({ text }) => text === answer)!.onPress);
  }
  const told = plain(await imported);
  const customers = aggregateLedgerCustomers(await loadDebtLedger());
  return { questions, told, owed: Object.fromEntries(customers.map((c) => [c.name, c.balance - c.excess])) };
}

test("a payment that was noted on both phones counts as the agent says, who reads whose balance changed", async () => {
  const twice = await importWith("دمج", "احسبها مرتين");
  expect(twice.owed).toEqual({ سالم: -400, هدى: 250 });
  expect(twice.told).toMatch(/سالم: كان 300 ر\.ي، وصار له 400 ر\.ي/);
  expect(twice.told).toMatch(/هدى: كان 0 ر\.ي، وصار 250 ر\.ي/);
});

test("counted once, it is not asked about again", async () => {
  const once = await importWith("دمج", "احسبها مرة واحدة");
  expect(once.owed).toEqual({ سالم: 300, هدى: 250 });
  expect(once.told).not.toContain("سالم");
  expect((await importWith("دمج")).told).toContain("لم يتغير رصيد أي عميل");
});

test.each([[["إلغاء"]], [["دمج", "إلغاء"]]])("an import cancelled by %j changes nothing", async (answers) => {
  expect(await importWith(...answers)).toMatchObject({ told: "", owed: { سالم: 300 } });
});

test("a book with debts is replaced only after a second question, which says what would be deleted", async () => {
  const { questions, told, owed } = await importWith("استبدال", "إلغاء");
  expect(questions[1]).toMatch(/عمليات الدين \(1\) والدفعات \(1\) والمستحق 300 ر\.ي/);
  expect([told, owed]).toEqual(["", { سالم: 300 }]);
  expect((await importWith("استبدال", "حذف واستبدال")).owed).toEqual({ سالم: 300, هدى: 250 });
});

test("a file that cannot be fetched isn't taken for the book on the phone", async () => {
  jest.mocked(pickDocument).mockRejectedValue(new Error("Failed to read the selected document"));
  await expect(importWith()).rejects.toThrow("حدث خطأ أثناء اختيار ملف النسخة الاحتياطية.");
});
