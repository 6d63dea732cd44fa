import { storage } from "../../platform/storage";
import { getCustomerKey } from "./customers";
import { aggregateLedgerCustomers } from "./ledger";
import { addDebtItem, loadDebtLedger } from "./store";

const OWNER = "account:agent-1";
const BOOK = `@sarvo_debt_ledger_account_v1:${OWNER}`;

const signIn = (unique_id: string) => storage.setItem("@sarvo_user_info", JSON.stringify({ unique_id }));
const sale = (customerName: string, amount: number, sourceId: string, timestamp = 1000) => ({
  ownerKey: OWNER,
  customerName,
  amount,
  sourceId,
  timestamp,
  phone: "+967 771234567",
});

beforeEach(async () => {
  await storage.multiRemove([BOOK, "@sarvo_user_info"]);
  await signIn("agent-1");
});

test("debts add up by customer, however the name is written, and one sale stays one debt", async () => {
  await Promise.all([
    addDebtItem(sale("أحمد  علي", 100.005, "5000000001", 1000)),
    addDebtItem(sale("احمد على", 50, "5000000002", 2000)),
    addDebtItem(sale("سالم", 70, "5000000003", 3000)),
  ]);
  await addDebtItem(sale("أحمد علي", 60, "5000000002", 2000));

  const summaries = aggregateLedgerCustomers(await loadDebtLedger());
  expect(summaries.map(({ customerKey, phones, balance }) => [customerKey, phones, balance])).toEqual([
    [getCustomerKey("سالم"), ["771234567"], 70],
    [getCustomerKey("أحمد علي"), ["771234567"], 160.01],
  ]);
});

test("payments lower what is owed, and who owes nothing comes last", async () => {
  const ledger = await addDebtItem(sale("سالم", 70, "5000000003"));
  const payments = [{ type: "payment", customerName: "سالم", amount: 100, timestamp: 9000 }];
  await storage.setItem(BOOK, JSON.stringify({ ...ledger, payments }));
  const summaries = aggregateLedgerCustomers(await addDebtItem(sale("أحمد", 5, "5000000004")));
  expect(summaries.map(({ name, balance }) => [name, balance])).toEqual([
    ["احمد", 5],
    ["سالم", 0],
  ]);
});

test("a debt needs a name and an amount, and a refused one leaves the book as it was", async () => {
  await expect(addDebtItem(sale(" ـ ", 0, "1"))).rejects.toThrow("يرجى إدخال اسم العميل.");
  await expect(addDebtItem(sale("سالم", 0.004, "1"))).rejects.toThrow("مبلغ الدين غير صحيح.");
  expect(await storage.getItem(BOOK)).toBeNull();
});

test("nobody reads or writes another account's book", async () => {
  await addDebtItem(sale("سالم", 70, "5000000003"));
  await expect(loadDebtLedger("account:agent-2")).rejects.toThrow("تغير الحساب. أعد فتح سجل المديونية.");

  await signIn("agent-2");
  await expect(addDebtItem(sale("سالم", 1, "2"))).rejects.toThrow("تغير الحساب. أعد فتح سجل المديونية.");
  expect((await loadDebtLedger()).items).toEqual([]);

  await signIn("agent-3");
  const foreign = await storage.getItem(BOOK);
  await storage.setItem("@sarvo_debt_ledger_account_v1:account:agent-3", foreign ?? "");
  await expect(loadDebtLedger()).rejects.toThrow("تعذر تأكيد ملكية سجل المديونية.");

  await storage.removeItem("@sarvo_user_info");
  await expect(loadDebtLedger()).rejects.toThrow("سجل الدخول مجددًا لفتح سجل المديونية.");
});
