/*
 * Offers two ways to hand over a receipt: as text through the share sheet, or as a PDF built from
 * HTML. Both are built from the same operation and account at the moment of the press.
 */
import { StyleSheet, View } from "react-native";
import { sharePdf } from "../../../files/sharePdf";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { showAlert } from "../../../platform/alert";
import { shareText } from "../../../platform/share";
import type { UserInfo } from "../../../services/account/userInfo";
import type { OperationRecord } from "../../../services/operations/ledger";
import { row, SV_SPACE, SVButton } from "../../../ui";
import { buildReceiptHtml, buildReceiptText } from "./receipt";

interface ReceiptActionsProps {
  operation: OperationRecord;
  userInfo: UserInfo | null;
}

/** Shares the receipt with the customer, as text or on paper. */
export function ReceiptActions({ operation, userInfo }: ReceiptActionsProps) {
  // Runs one PDF job at a time; the flag shows as loading on its button.
  const [isPrinting, runAlone] = useOneAtATime();
  const capture = useOwnerCapture();

  // A rejected share is dropped without a message, unlike a failed PDF, which shows an alert.
  const shareReceipt = () => shareText(buildReceiptText(operation, userInfo)).catch(() => undefined);
  // The owner is captured when the job starts, not when the component renders, so isWanted refers
  // to the account that asked for this PDF.
  const printReceipt = () =>
    runAlone(() =>
      sharePdf(buildReceiptHtml(operation, userInfo), {
        name: `إيصال العملية ${operation.operationRef}`,
        dialogTitle: "إيصال العملية",
        isWanted: capture(),
      }).catch(() => showAlert("تعذر إنشاء الإيصال", "حاول مرة أخرى.")),
    );
  return (
    <View style={styles.actions}>
      <SVButton
        variant="secondary"
        title="مشاركة"
        icon="share-social-outline"
        onPress={shareReceipt}
        style={styles.action}
      />
      <SVButton
        variant="secondary"
        title="PDF"
        icon="document-text-outline"
        loading={isPrinting}
        onPress={printReceipt}
        style={styles.action}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  actions: { ...row, gap: SV_SPACE[2], marginTop: SV_SPACE[3] },
  action: { flex: 1 },
});
