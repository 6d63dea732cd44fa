import { SVButton, SVText } from "../../../ui";

interface TransferPendingProps {
  isDarkMode: boolean;
  busy: boolean;
  onCheck: () => void;
}

export function TransferPending({ isDarkMode, busy, onCheck }: TransferPendingProps) {
  return (
    <>
      <SVText isDarkMode={isDarkMode} type="title" role="heading">
        التحويل قيد التحقق
      </SVText>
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
