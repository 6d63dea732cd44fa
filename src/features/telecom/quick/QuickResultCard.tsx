/*
 * Shows the outcome of a quick order as a notice, with the details that the result carries below
 * it.
 */
import { View } from "react-native";
import { rialsText } from "../../../lib/money";
import { SVCopyValue, type SVIconName, SVNotice, type SVNoticeTone } from "../../../ui";
import { markedPhone } from "../numbers/phoneDisplay";
import { ResultDetail } from "../orders/ResultDetail";
import type { QuickRechargeResult } from "./quickResult";

/**
 * The Record type asks for an entry for each result type, so a new type doesn't compile until it
 * has a tone and an icon.
 */
const LOOKS: Record<QuickRechargeResult["type"], { tone: SVNoticeTone; icon: SVIconName }> = {
  success: { tone: "success", icon: "checkmark-circle" },
  pending: { tone: "warning", icon: "time" },
  error: { tone: "danger", icon: "alert-circle" },
};

export function QuickResultCard({ result }: { result: QuickRechargeResult }) {
  // A result made by failure() has neither phone nor amount, so both rows are left out.
  return (
    <View testID={`quick-${result.type}`}>
      <SVNotice text={result.text} {...LOOKS[result.type]} />
      {result.phone ? <ResultDetail label="الرقم" value={markedPhone(result.phone)} /> : null}
      {result.amount ? <ResultDetail label="المبلغ" value={rialsText(result.amount, 2)} /> : null}
      <SVCopyValue value={result.ref} label="المرجع" prominent />
    </View>
  );
}
