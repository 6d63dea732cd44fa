import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import {
  row,
  SV_SPACE,
  SVCopyValue,
  type SVIconName,
  SVNotice,
  type SVNoticeTone,
  SVText,
} from "../../../ui";
import type { QuickRechargeResult } from "./quickResult";

const LOOKS: Record<QuickRechargeResult["type"], { tone: SVNoticeTone; icon: SVIconName }> = {
  success: { tone: "success", icon: "checkmark-circle" },
  pending: { tone: "warning", icon: "time" },
  error: { tone: "danger", icon: "alert-circle" },
};

export function QuickResultCard({
  isDarkMode,
  result,
}: {
  isDarkMode: boolean;
  result: QuickRechargeResult;
}) {
  return (
    <View testID={`quick-${result.type}`}>
      <SVNotice isDarkMode={isDarkMode} text={result.text} {...LOOKS[result.type]} />
      {result.amount ? (
        <View style={styles.line}>
          <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
            المبلغ
          </SVText>
          <SVText isDarkMode={isDarkMode} style={styles.amount}>
            {rialsText(result.amount, 2)}
          </SVText>
        </View>
      ) : null}
      <SVCopyValue isDarkMode={isDarkMode} value={result.ref} label="المرجع" prominent />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "space-between", paddingTop: SV_SPACE[2] },
  amount: { fontWeight: "900" },
});
