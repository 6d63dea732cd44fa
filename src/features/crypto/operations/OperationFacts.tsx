/*
 * Lists the details of one operation as rows of a label and a value. `factsOf` builds the complete
 * list in the order of display and leaves a value empty where it doesn't apply; the component then
 * drops those facts and draws the rest. A new fact therefore needs only an entry in that list.
 */
import { StyleSheet } from "react-native";
import { formatServerTime } from "../../../lib/dates";
import { positiveNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { makeStyles, nameText, row, SVCopyValue, SVReadTogether, SVSurface, SVText } from "../../../ui";
import { dollarsText } from "../parts/figures";
import type { CryptoOperation } from "../wallet/records";
import { sendFees } from "./operationFees";
import { isDeposit } from "./operationTexts";

interface Fact {
  /**
   * Also the React key of the row, so no two facts may share a label.
   */
  label: string;
  /** A fact without a value isn't shown. */
  value: unknown;
  ltr?: boolean;
  /**
   * Such a value is drawn by `SVCopyValue` instead of the plain texts, and `ltr` then has no
   * effect.
   */
  canCopy?: boolean;
}

function factsOf(operation: CryptoOperation): Fact[] {
  // Null for a deposit, which removes the network fee and the total from its list. The requested
  // amount and `fee_usd` stay in any case, since a missing one is written as $0.
  const fees = operation.direction === "send" ? sendFees(operation) : null;
  // An amount that isn't above zero becomes 0 here rather than the text "$0", so the filter can
  // drop it. A send with nothing credited thus has no row for a credit.
  const moved = (amount: unknown) => positiveNumber(amount) && dollarsText(amount);
  const moment = (sent: unknown) => text(sent) && formatServerTime(sent);
  return [
    { label: "نوع العملية", value: isDeposit(operation) ? "إيداع" : "إرسال" },
    { label: "القيمة الأساسية", value: dollarsText(operation.requested_usd) },
    { label: "رسوم الشبكة", value: fees && dollarsText(fees.network) },
    { label: "عمولة Sarvo", value: dollarsText(operation.fee_usd) },
    { label: "إجمالي العمولات", value: fees && dollarsText(fees.total) },
    { label: "المضاف إلى USD", value: moved(operation.credited_usd) },
    { label: "المخصوم من USD", value: moved(operation.debited_usd) },
    { label: "العملة", value: operation.currency },
    { label: "الشبكة", value: operation.network },
    { label: "العنوان", value: operation.address, ltr: true },
    { label: "معرف التحويل", value: operation.txid, canCopy: true },
    { label: "تاريخ الإنشاء", value: moment(operation.created_at), ltr: true },
    { label: "آخر تحديث", value: moment(operation.updated_at), ltr: true },
  ];
}

export function OperationFacts({ operation }: { operation: CryptoOperation }) {
  const styles = useStyles();
  // The first test removes null and the 0 left by `moved` before their text is asked for. The
  // second removes values whose text is empty.
  const facts = factsOf(operation).filter(({ value }) => value && text(value));
  return (
    <SVSurface bordered style={styles.card}>
      {facts.map(({ label, value, ltr, canCopy }, index) => (
        <SVReadTogether key={label} style={[styles.fact, index > 0 && styles.divided]}>
          {canCopy ? (
            <SVCopyValue compact label={label} value={value} style={styles.copied} />
          ) : (
            <>
              <SVText color="textMuted">{label}</SVText>
              <SVText selectable style={[styles.value, ltr && styles.ltr]}>
                {text(value)}
              </SVText>
            </>
          )}
        </SVReadTogether>
      ))}
    </SVSurface>
  );
}

/**
 * The negative margin of `copied` lets the copy control reach into the row's own vertical padding,
 * so it adds less to the row's height.
 */
const useStyles = makeStyles(({ colors, space }) =>
  StyleSheet.create({
    card: { paddingHorizontal: space[4], paddingVertical: space[1] },
    fact: { ...row, justifyContent: "space-between", gap: space[4], paddingVertical: space[3] },
    divided: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: colors.line },
    value: { ...nameText, flex: 1, minWidth: 0, textAlign: "left", fontWeight: "800" },
    ltr: { writingDirection: "ltr" },
    copied: { flex: 1, marginVertical: -space[2] },
  }),
);
