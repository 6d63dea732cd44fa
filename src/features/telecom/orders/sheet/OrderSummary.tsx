import { StyleSheet } from "react-native";
import { rialsText } from "../../../../lib/money";
import { NETWORK_NAMES } from "../../../../services/telecom/operators";
import { row, SV_SPACE, SVReadTogether, SVSurface, SVText } from "../../../../ui";
import { markedPhone } from "../../numbers/phoneDisplay";
import type { OrderSheet } from "./useOrderSheet";

/** What is bought, for whom, and what it costs. */
export function OrderSummary({ isDarkMode, sheet }: { isDarkMode: boolean; sheet: OrderSheet }) {
  const { draft, phone, network, amounts } = sheet.order;
  return (
    <SVSurface isDarkMode={isDarkMode} variant="subtle" bordered style={styles.card}>
      <SVText isDarkMode={isDarkMode} type="section" numberOfLines={2}>
        {draft.name}
      </SVText>
      <SVReadTogether style={styles.line}>
        <SVText isDarkMode={isDarkMode} style={styles.phone}>
          {phone ? markedPhone(phone) : "—"}
        </SVText>
        <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
          {network ? NETWORK_NAMES[network] : "غير معروف"}
        </SVText>
      </SVReadTogether>
      <SVText
        isDarkMode={isDarkMode}
        type="amount"
        numberOfLines={1}
        adjustsFontSizeToFit
        testID="order-amount"
      >
        {sheet.isPaidFromSim ? "رصيد الشريحة" : rialsText(sheet.chargedAmount, 2)}
      </SVText>
      {amounts.loan > 0 ? (
        <SVReadTogether style={styles.line}>
          <SVText isDarkMode={isDarkMode} color="danger">
            السلفة
          </SVText>
          <SVText isDarkMode={isDarkMode} color="danger">
            {rialsText(amounts.loan, 2)}
          </SVText>
        </SVReadTogether>
      ) : null}
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[2], padding: SV_SPACE[4] },
  line: { ...row, justifyContent: "space-between", gap: SV_SPACE[3] },
  phone: { fontWeight: "800" },
});
