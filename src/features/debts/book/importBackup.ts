import { askInAlert } from "../../../frame/askInAlert";
import { groupBy } from "../../../lib/groupBy";
import { pickDocument } from "../../../platform/pickers";
import { captureOwner } from "../../../services/session/owner";
import type { DebtPayment } from "../model/entries";
import { heldDebtLedger } from "../store";
import type { DebtAccountLedger } from "../useDebtAccountLedger";
import { balanceChanges, copiesQuestion, replacementWarning } from "./importTexts";

/** Before Android 10, JSON files don't have the JSON type and couldn't be picked without the second one. */
const BACKUP_TYPES = ["application/json", "application/octet-stream"];

const NOT_PICKED = "حدث خطأ أثناء اختيار ملف النسخة الاحتياطية.";

type Way = "merge" | "replace" | "cancel";

const CANCEL = { text: "إلغاء", style: "cancel", answer: "cancel" } as const;
/** Always the last button, as an alert's last button is the largest one. */
const MERGE = { text: "دمج", answer: "merge" } as const;

/** Lets the agent pick a file and the way to import it. Returns the message to show; empty if nothing was imported. */
export async function importBackup(book: DebtAccountLedger): Promise<string> {
  const isSameOwner = captureOwner();
  const file = await pickDocument({ types: BACKUP_TYPES }).catch(() => {
    throw new Error(NOT_PICKED);
  });
  if (!file || !isSameOwner()) return "";
  const way = await askWay(book);
  if (way === "cancel" || !isSameOwner()) return "";
  if (way === "merge") return merge(book, file.uri);
  await book.importAndReplaceDebtBackup(file.uri);
  return "تم استبدال دفتر الديون بالملف المحدد.";
}

async function askWay({ ledger }: DebtAccountLedger): Promise<Way> {
  const way = await askInAlert<Way>("استيراد ملف ديون", "اختر طريقة التعامل مع ملف الديون المحدد.", [
    CANCEL,
    { text: "استبدال", style: "destructive", answer: "replace" },
    // A book that cannot be read can only be replaced.
    ...(ledger ? [MERGE] : []),
  ]);
  if (way !== "replace" || !ledger || ledger.items.length + ledger.payments.length === 0) return way;
  return askInAlert<Way>("استبدال الدفتر كله؟", replacementWarning(ledger), [
    CANCEL,
    { text: "حذف واستبدال", style: "destructive", answer: "replace" },
    MERGE,
  ]);
}

async function merge(book: DebtAccountLedger, fileUri: string): Promise<string> {
  const copies: string[] = [];
  const payments = await book.findPaymentsInBackup(fileUri);
  for (const ofCustomer of groupBy(payments, ({ customerKey }) => customerKey).values()) {
    const answer = await askAboutCopies(ofCustomer);
    if (answer === "cancel") return "";
    if (answer === "once") copies.push(...ofCustomer.map(({ id }) => id));
  }
  const before = heldDebtLedger();
  const after = await book.importAndMergeDebtBackup(fileUri, copies);
  return `تم دمج ملف الديون بنجاح.\n\n${balanceChanges(before, after)}`;
}

const askAboutCopies = (payments: readonly DebtPayment[]) =>
  askInAlert<"once" | "twice" | "cancel">("دفعة واحدة أم دفعتان؟", copiesQuestion(payments), [
    CANCEL,
    { text: "احسبها مرتين", answer: "twice" },
    { text: "احسبها مرة واحدة", answer: "once" },
  ]);
