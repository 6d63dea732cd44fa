/*
 * Draws the sheet's current order as a card and keeps no state. The number, network and loan come
 * from the order, while the price and the route come from the sheet, so the card follows the
 * choices made below it.
 */
import { StyleSheet } from "react-native";
import { rialsText } from "../../../../lib/money";
import { NETWORK_NAMES } from "../../../../services/telecom/operators";
import {
  levelInRow,
  row,
  SV_SPACE,
  SVLabelledValue,
  SVReadTogether,
  SVSurface,
  SVText,
} from "../../../../ui";
import { markedPhone } from "../../numbers/phoneDisplay";
import type { OrderSheet } from "./useOrderSheet";

/** What is bought, for whom, and what it costs. */
export function OrderSummary({ sheet }: { sheet: OrderSheet }) {
  // The phone and the network may be missing; a dash and the text for "unknown" then hold their
  // places.
  const { draft, phone, network, amounts } = sheet.order;
  // When the line's own balance pays, its name stands where the price would be, so no sum in rials
  // is shown there. The loan has its own row, present only above 0.
  return (
    <SVSurface variant="subtle" bordered style={styles.card}>
      <SVText type="section" numberOfLines={2}>
        {draft.name}
      </SVText>
      <SVReadTogether style={styles.line}>
        <SVText type="title" numberOfLines={1} style={styles.phone}>
          {phone ? markedPhone(phone) : "—"}
        </SVText>
        <SVText type="label" color={sheet.isNorthActive ? "warning" : "textMuted"}>
          {network ? NETWORK_NAMES[network] : "غير معروف"}
          {sheet.isNorthActive ? " · عبر الشمال" : ""}
        </SVText>
      </SVReadTogether>
      <SVText type="amount" numberOfLines={1} adjustsFontSizeToFit testID="order-amount">
        {sheet.isPaidFromSim ? "رصيد الشريحة" : rialsText(sheet.chargedAmount, 2)}
      </SVText>
      {amounts.loan > 0 ? (
        <SVLabelledValue
          label="السلفة"
          labelColor="danger"
          value={rialsText(amounts.loan, 2)}
          inRow
          color="danger"
        />
      ) : null}
    </SVSurface>
  );
}

/**
 * The number and the network stand at opposite edges, and the network wraps below when both don't
 * fit.
 */
const styles = StyleSheet.create({
  card: { gap: SV_SPACE[2], padding: SV_SPACE[4] },
  line: { ...row, flexWrap: "wrap", justifyContent: "space-between", columnGap: SV_SPACE[3] },
  // As large as in the number field, which may be out of sight.
  phone: { ...levelInRow, fontSize: 21, fontWeight: "800" },
});
