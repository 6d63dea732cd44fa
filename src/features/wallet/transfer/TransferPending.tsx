/*
 * Shows a transfer whose outcome isn't known yet, with its amount and recipient and a button that
 * asks for the status again.
 */
import { withUnit } from "../../../lib/money";
import { SVButton, SVText } from "../../../ui";
import { formatMoney } from "../formats";
import type { PendingTransferRecord } from "./pendingTransfer";

interface TransferPendingProps {
  /**
   * If this is null or has no amount, the line with the amount and recipient is left out, but the
   * status can still be checked.
   */
  transfer: PendingTransferRecord | null;
  busy: boolean;
  onCheck: () => void;
}

export function TransferPending({ transfer, busy, onCheck }: TransferPendingProps) {
  return (
    <>
      <SVText type="title" role="heading">
        التحويل قيد التحقق
      </SVText>
      {transfer?.amount ? (
        <SVText type="section">
          {`${withUnit(formatMoney(transfer.amount), "ريال")} إلى ${transfer.recipient}`}
        </SVText>
      ) : null}
      <SVText color="textSecondary">ستبقى العملية محفوظة عند مغادرة الشاشة.</SVText>
      <SVButton title="تحديث الحالة" icon="refresh-outline" loading={busy} onPress={onCheck} />
    </>
  );
}
