/*
 * Shows a completed transfer: the amount and recipient in a live region, the operation's reference
 * for copying, and buttons for a new transfer and the log. The receipt may lack the amount or the
 * recipient, and those lines are then left out.
 */
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import { publicOperationReference } from "../../../services/operations/references";
import { SV_SPACE, SVButton, SVCopyValue, SVIcon, SVLiveRegion, SVText, useSVTheme } from "../../../ui";
import { formatMoney } from "../formats";
import type { TransferStatus } from "./transferState";

interface TransferReceiptProps {
  /**
   * The whole receipt is also passed to `publicOperationReference`, which picks the reference to
   * show.
   */
  receipt: TransferStatus;
  onNewTransfer: () => void;
  onOpenLog: () => void;
}

export function TransferReceipt({ receipt, onNewTransfer, onOpenLog }: TransferReceiptProps) {
  const { colors } = useSVTheme();
  const { amount, recipientName, recipientId } = receipt;
  // The name goes first, then the account number with its caption. The number is tested before the
  // caption is added, so a receipt with neither gives an empty text and no line, not a caption
  // without a number. `bidiLtr` keeps the number in order within the Arabic sentence.
  const recipient = text(recipientName) || (text(recipientId) && `إلى الحساب ${bidiLtr(recipientId)}`);
  return (
    <>
      <SVLiveRegion style={styles.outcome}>
        <View style={styles.icon}>
          <SVIcon name="checkmark-circle" size={56} color={colors.success} />
        </View>
        <SVText type="title" role="heading" align="center">
          تم التحويل
        </SVText>
        {amount ? (
          <SVText type="amount" align="center" numberOfLines={1} adjustsFontSizeToFit>
            {withUnit(formatMoney(amount), "ريال")}
          </SVText>
        ) : null}
        {recipient ? (
          <SVText color="textSecondary" align="center">
            {recipient}
          </SVText>
        ) : null}
      </SVLiveRegion>
      <SVCopyValue prominent label="رقم العملية" value={publicOperationReference(receipt)} />
      <SVButton title="تحويل جديد" mustHaveSeen onPress={onNewTransfer} />
      <SVButton compact variant="ghost" title="سجل العمليات" mustHaveSeen onPress={onOpenLog} />
    </>
  );
}

const styles = StyleSheet.create({
  outcome: { gap: SV_SPACE[1] },
  icon: { alignSelf: "center" },
});
