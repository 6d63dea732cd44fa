import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import { publicOperationReference } from "../../../services/operations/references";
import { getSVTheme, SV_SPACE, SVButton, SVCopyValue, SVIcon, SVLiveRegion, SVText } from "../../../ui";
import { formatMoney } from "../formats";
import type { TransferStatus } from "./transferState";

interface TransferReceiptProps {
  isDarkMode: boolean;
  receipt: TransferStatus;
  onNewTransfer: () => void;
  onOpenLog: () => void;
}

export function TransferReceipt({ isDarkMode, receipt, onNewTransfer, onOpenLog }: TransferReceiptProps) {
  const { amount, recipientName, recipientId } = receipt;
  return (
    <>
      <SVLiveRegion style={styles.outcome}>
        <View style={styles.icon}>
          <SVIcon name="checkmark-circle" size={56} color={getSVTheme(isDarkMode).colors.success} />
        </View>
        <SVText isDarkMode={isDarkMode} type="title" role="heading" align="center">
          تم التحويل
        </SVText>
        <SVText isDarkMode={isDarkMode} type="amount" align="center" numberOfLines={1} adjustsFontSizeToFit>
          {withUnit(formatMoney(amount), "ريال")}
        </SVText>
        <SVText isDarkMode={isDarkMode} color="textSecondary" align="center">
          {text(recipientName) || `إلى الحساب ${bidiLtr(recipientId)}`}
        </SVText>
      </SVLiveRegion>
      <SVCopyValue
        isDarkMode={isDarkMode}
        prominent
        label="رقم العملية"
        value={publicOperationReference(receipt)}
      />
      <SVButton isDarkMode={isDarkMode} title="تحويل جديد" answers onPress={onNewTransfer} />
      <SVButton
        isDarkMode={isDarkMode}
        compact
        variant="ghost"
        title="سجل العمليات"
        answers
        onPress={onOpenLog}
      />
    </>
  );
}

const styles = StyleSheet.create({
  outcome: { gap: SV_SPACE[1] },
  icon: { alignSelf: "center" },
});
