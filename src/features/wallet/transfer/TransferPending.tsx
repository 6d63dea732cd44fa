import { withUnit } from "../../../lib/money";
import { SVButton, SVText } from "../../../ui";
import { formatMoney } from "../formats";
import type { PendingTransferRecord } from "./pendingTransfer";

interface TransferPendingProps {
  isDarkMode: boolean;
  transfer: PendingTransferRecord | null;
  busy: boolean;
  onCheck: () => void;
}

export function TransferPending({ isDarkMode, transfer, busy, onCheck }: TransferPendingProps) {
  return (
    <>
      <SVText isDarkMode={isDarkMode} type="title" role="heading">
        التحويل قيد التحقق
      </SVText>
      {transfer?.amount ? (
        <SVText isDarkMode={isDarkMode} type="section">
          {`${withUnit(formatMoney(transfer.amount), "ريال")} إلى ${transfer.recipient}`}
        </SVText>
      ) : null}
      <SVText isDarkMode={isDarkMode} color="textSecondary">
        ستبقى العملية محفوظة عند مغادرة الشاشة.
      </SVText>
      <SVButton
        isDarkMode={isDarkMode}
        title="تحديث الحالة"
        icon="refresh-outline"
        loading={busy}
        onPress={onCheck}
      />
    </>
  );
}
