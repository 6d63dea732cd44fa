import { publicMediaError } from "../../../files/publicMediaError";
import { shareTextFile } from "../../../files/shareTextFile";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { showAlert, type AlertButton } from "../../../platform/alert";
import { pickDocument } from "../../../platform/pickers";
import { captureOwner } from "../../../services/session/owner";
import { buildDebtBackupPayload } from "../model/backup";
import type { DebtLedger } from "../model/ledger";
import type { DebtAccountLedger } from "../useDebtAccountLedger";

/** Phones before Android 10 don't know a JSON file by its type and would not let it be chosen. */
const BACKUP_TYPES = ["application/json", "application/octet-stream"];

async function shareBackup(ledger: DebtLedger): Promise<void> {
  const backup = buildDebtBackupPayload(ledger, { backupKind: "manual_export" });
  const isShared = await shareTextFile(JSON.stringify(backup, null, 2), {
    category: "debt-exports",
    name: "ledger",
    extension: "json",
    mimeType: "application/json",
    dialogTitle: "تصدير دفتر الديون يدويًا",
  });
  if (!isShared) showAlert("تعذر المشاركة", "ميزة المشاركة غير متاحة على هذا الجهاز.");
}

/** Takes the book out of the phone and brings it back. */
export function useBackups(book: DebtAccountLedger) {
  const { ledger } = book;
  const [isExporting, exportAlone] = useOneAtATime();
  const [isImporting, importAlone] = useOneAtATime();

  function handleShareBackup(): void {
    if (!ledger?.items.length && !ledger?.payments.length) {
      showAlert("تنبيه", "لا توجد بيانات ديون لتصديرها.");
      return;
    }
    void exportAlone(() =>
      shareBackup(ledger).catch(() => showAlert("تعذر التصدير", "حدث خطأ أثناء تجهيز ملف تصدير الديون.")),
    );
  }

  function runImport(importFile: () => Promise<unknown>, done: string): void {
    const owner = captureOwner();
    const tell = (title: string, message: string) => owner.isCurrent() && showAlert(title, message);
    void importAlone(() =>
      importFile().then(
        () => void tell("تم الاستيراد", done),
        (error: unknown) =>
          void tell("تعذر الاستيراد", publicMediaError(error, "تعذر فتح دفتر الديون المحفوظ على الهاتف.")),
      ),
    );
  }

  async function chooseBackup(): Promise<void> {
    const owner = captureOwner();
    const file = await pickDocument({ types: BACKUP_TYPES });
    if (!file || !owner.isCurrent()) return;
    const merge: AlertButton = {
      text: "دمج",
      onPress: () => runImport(() => book.importAndMergeDebtBackup(file.uri), "تم دمج ملف الديون بنجاح."),
    };
    showAlert("استيراد ملف ديون", "اختر طريقة التعامل مع ملف الديون المحدد.", [
      { text: "إلغاء", style: "cancel" },
      // A book that cannot be read can only be replaced.
      ...(ledger ? [merge] : []),
      {
        text: "استبدال",
        style: "destructive",
        onPress: () =>
          runImport(() => book.importAndReplaceDebtBackup(file.uri), "تم استبدال دفتر الديون بالملف المحدد."),
      },
    ]);
  }

  return {
    isExporting,
    isImporting,
    handleShareBackup,
    handleImportBackup: () =>
      void importAlone(() =>
        chooseBackup().catch(() =>
          showAlert("تعذر الاستيراد", "حدث خطأ أثناء اختيار ملف النسخة الاحتياطية."),
        ),
      ),
  };
}

export type Backups = ReturnType<typeof useBackups>;
