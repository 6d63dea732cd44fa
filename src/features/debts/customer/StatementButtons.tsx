/*
 * Builds a statement from the customer's summary and passes it to the sharing helpers, as a text
 * file or as a PDF. Each button runs its export through its own one-at-a-time guard, so one format
 * can be prepared while the other is busy. The check from `capture()` travels down to the helpers
 * as `isWanted`. Errors of both exports end in an alert at the button.
 */
import { StyleSheet, View } from "react-native";
import { sharePdf } from "../../../files/sharePdf";
import { shareTextFile } from "../../../files/shareTextFile";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { showAlert } from "../../../platform/alert";
import { isSharingAvailable } from "../../../platform/share";
import type { UserInfo } from "../../../services/account/userInfo";
import { row, SV_SPACE, SVButton } from "../../../ui";
import type { DebtorSummary } from "../model/summaries";
import { buildDebtStatementHtml } from "../statement/statementHtml";
import { buildDebtStatementText } from "../statement/statementText";

interface StatementButtonsProps {
  customer: DebtorSummary;
  agent: UserInfo | null;
}

async function shareStatement(
  customer: DebtorSummary,
  agent: UserInfo | null,
  isWanted: () => boolean,
): Promise<void> {
  // Built once and before sharing, so the alert that stands in for a file that was not shared
  // shows the very same text.
  const statement = buildDebtStatementText(customer, agent);
  const isShared = await shareTextFile(statement, {
    category: "debt-exports",
    name: "statement",
    extension: "txt",
    mimeType: "text/plain",
    dialogTitle: "مشاركة كشف الدين",
    isWanted,
  });
  if (!isShared) showAlert("كشف الدين", statement);
}

async function exportPdf(
  customer: DebtorSummary,
  agent: UserInfo | null,
  isWanted: () => boolean,
): Promise<void> {
  // Asked before the HTML is built, as that work would be wasted without sharing. Returning
  // normally also keeps the button's `catch` from showing a second alert.
  if (!(await isSharingAvailable())) {
    showAlert("تعذر المشاركة", "ميزة المشاركة غير متاحة على هذا الجهاز.");
    return;
  }
  await sharePdf(buildDebtStatementHtml(customer, agent), {
    name: `كشف حساب ${customer.name}`,
    dialogTitle: "مشاركة كشف PDF",
    isWanted,
  });
}

/** Shares a statement of the customer's debts, as text or as a PDF. */
export function StatementButtons({ customer, agent }: StatementButtonsProps) {
  const [isSharing, shareAlone] = useOneAtATime();
  const [isExportingPdf, exportAlone] = useOneAtATime();
  // Called anew at each press, so the check belongs to the moment of the press and not to that of
  // the render.
  const capture = useOwnerCapture();
  // Both exports are async functions, so even an error thrown while the statement is being built
  // arrives at the `catch` as a rejection. The `catch` sits inside the guarded task, and `void`
  // marks that nobody waits for the outcome.
  return (
    <View style={styles.buttons}>
      <SVButton
        variant="secondary"
        title="مشاركة كشف"
        icon="share-social-outline"
        loading={isSharing}
        onPress={() =>
          void shareAlone(() =>
            shareStatement(customer, agent, capture()).catch(() =>
              showAlert("تعذر المشاركة", "حدث خطأ أثناء تجهيز كشف الدين."),
            ),
          )
        }
        style={styles.button}
      />
      <SVButton
        variant="secondary"
        title="PDF"
        icon="document-text-outline"
        loading={isExportingPdf}
        onPress={() =>
          void exportAlone(() =>
            exportPdf(customer, agent, capture()).catch(() =>
              showAlert("تعذر إنشاء PDF", "حدث خطأ أثناء إنشاء كشف الدين."),
            ),
          )
        }
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { ...row, gap: SV_SPACE[2] },
  button: { flex: 1 },
});
