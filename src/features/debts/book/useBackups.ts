/*
 * Gives the screen its export and import of the book, with a busy flag for each, and turns their
 * outcomes into alerts. Both remember the account at the press, so that work finished after a
 * change of account isn't presented to the next one. Failures end in an alert here and don't reach
 * the screen.
 */
import { publicMediaError } from "../../../files/publicMediaError";
import { shareTextFile } from "../../../files/shareTextFile";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { showAlert } from "../../../platform/alert";
import { captureOwner } from "../../../services/session/owner";
import { buildDebtBackupPayload } from "../model/backup";
import type { DebtLedger } from "../model/ledger";
import type { DebtAccountLedger } from "../useDebtAccountLedger";
import { importBackup } from "./importBackup";

async function shareBackup(ledger: DebtLedger, isWanted: () => boolean): Promise<void> {
  const backup = buildDebtBackupPayload(ledger, { backupKind: "manual_export" });
  const isShared = await shareTextFile(JSON.stringify(backup, null, 2), {
    category: "debt-exports",
    name: "ledger",
    extension: "json",
    mimeType: "application/json",
    dialogTitle: "تصدير دفتر الديون يدويًا",
    isWanted,
  });
  // False means that sharing isn't available. A failure while preparing the file throws instead
  // and is reported by the caller.
  if (!isShared) showAlert("تعذر المشاركة", "ميزة المشاركة غير متاحة على هذا الجهاز.");
}

/** Exports and imports the book. */
export function useBackups(book: DebtAccountLedger) {
  const { ledger } = book;
  const [isExporting, exportAlone] = useOneAtATime();
  const [isImporting, importAlone] = useOneAtATime();

  function handleShareBackup(): void {
    // A missing ledger counts as empty, since both lengths are then undefined. Past this check
    // there is a ledger with at least one entry.
    if (!ledger?.items.length && !ledger?.payments.length) {
      showAlert("تنبيه", "لا توجد بيانات ديون لتصديرها.");
      return;
    }
    // The account is captured as the export starts and goes along as `isWanted`. The catch sits
    // inside the task, so a failed export still ends normally for `exportAlone`.
    void exportAlone(() =>
      shareBackup(ledger, captureOwner()).catch(() =>
        showAlert("تعذر التصدير", "حدث خطأ أثناء تجهيز ملف تصدير الديون."),
      ),
    );
  }

  function handleImportBackup(): void {
    // Must be captured before the import starts, as picking a file and answering the questions can
    // take long.
    const isSameOwner = captureOwner();
    const show = (title: string, message: string) => isSameOwner() && showAlert(title, message);
    // An empty result means that nothing was imported, for example after a cancel, and shows no
    // alert. An error shows one, but only to the account that started the import.
    void importAlone(() =>
      importBackup(book).then(
        (done) => void (done && show("تم الاستيراد", done)),
        (error: unknown) =>
          void show("تعذر الاستيراد", publicMediaError(error, "تعذر فتح دفتر الديون المحفوظ على الهاتف.")),
      ),
    );
  }

  return { isExporting, isImporting, handleShareBackup, handleImportBackup };
}

export type Backups = ReturnType<typeof useBackups>;
