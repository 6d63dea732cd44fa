/*
 * Draws one customer as a pressable row: who it is on one side, what is owed or overpaid on the
 * other, and the two totals in pills beneath. The amounts come ready from the summary, and the row
 * only chooses which to show and in what colour. A press hands the customer's key to the parent.
 * The row and its pills take their styles from the same themed hook.
 */
import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { formatMoney, rialsText } from "../../../lib/money";
import { makeStyles, nameText, ON_FILL, row, SVPressable, SVText } from "../../../ui";
import { balanceText } from "../balanceText";
import { formatPhone } from "../model/customers";
import type { DebtorSummary } from "../model/summaries";
import { getAvatarColor, getInitials } from "./avatar";

interface CustomerRowProps {
  customer: DebtorSummary;
  /**
   * Gets the key, not the summary, so the receiver can look the customer up in its newest
   * summaries.
   */
  onOpen: (customerKey: string) => void;
}

/**
 * The default for `first` covers an empty list, so no phones and an empty first phone both give
 * "---". One phone is shown formatted; with two, `others` holds one, and 1 + 1 = 2 is the number
 * shown.
 */
function phonesText([first = "", ...others]: readonly string[]): string {
  if (others.length) return `${bidiLtr(others.length + 1)} أرقام محفوظة`;
  return first ? bidiLtr(formatPhone(first)) : "---";
}

/**
 * `memo` compares the props by identity, so a row skips a render only while both `customer` and
 * `onOpen` are the same objects. An `onOpen` created anew at each render of the list would undo
 * this.
 */
export const CustomerRow = memo(function CustomerRow({ customer, onOpen }: CustomerRowProps) {
  const styles = useStyles();
  // An excess takes precedence over the balance: an excess of 400 shows 400 in the success colour,
  // while a balance of 300 without an excess shows 300 in the danger colour. If neither is above
  // 0, the word for settled stands there instead.
  const { customerKey, name, phones, debtItems, payments, totalDebt, totalPaid, balance, excess } = customer;
  return (
    <SVPressable onPress={() => onOpen(customerKey)} style={styles.customer} testID="debt-customer">
      <View style={styles.head}>
        <View style={[styles.avatar, { backgroundColor: getAvatarColor(name) }]}>
          <SVText align="center" style={styles.initials}>
            {getInitials(name)}
          </SVText>
        </View>
        <View style={styles.texts}>
          <SVText numberOfLines={1} style={styles.name}>
            {name}
          </SVText>
          <SVText type="label" color="textMuted" numberOfLines={1}>
            {phonesText(phones)}
          </SVText>
          <SVText type="label" color="primary">
            {`${bidiLtr(debtItems.length)} عملية • ${bidiLtr(payments.length)} دفعة`}
          </SVText>
        </View>
        {balance > 0 || excess > 0 ? (
          <View aria-label={balanceText(customer)}>
            <SVText type="section" color={excess > 0 ? "success" : "danger"} align="left">
              {bidiLtr(formatMoney(excess || balance))}
            </SVText>
            <SVText type="label" color="textMuted" align="left">
              {excess > 0 ? "ر.ي له" : "ر.ي"}
            </SVText>
          </View>
        ) : (
          <SVText color="success" align="left" style={styles.paid}>
            مسدد
          </SVText>
        )}
      </View>
      <View style={styles.pills}>
        <MiniPill label="الأصل" value={totalDebt} />
        <MiniPill label="المدفوع" value={totalPaid} success />
      </View>
    </SVPressable>
  );
});

interface MiniPillProps {
  label: string;
  /** Rials. */
  value: number;
  /**
   * Colours the amount only; the label stays muted.
   */
  success?: boolean;
}

function MiniPill({ label, value, success = false }: MiniPillProps) {
  const styles = useStyles();
  return (
    <View style={styles.pill}>
      {/* One text, as a screen reader may read two texts of a row from the left: the amount before its label. */}
      <SVText type="label" color="textMuted">
        {`${label} `}
        <SVText type="label" color={success ? "success" : "text"}>
          {rialsText(value, 2)}
        </SVText>
      </SVText>
    </View>
  );
}

/**
 * In `head`, the texts take the width that the avatar and the amount leave, so a long name is cut
 * to its one line. The pills wrap onto a second line if large amounts don't fit beside each other.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    customer: {
      gap: space[2],
      marginHorizontal: space.page,
      paddingVertical: space[3],
      borderTopWidth: StyleSheet.hairlineWidth,
      borderColor: colors.lineStrong,
    },
    head: { ...row, gap: space[3] },
    avatar: {
      width: size.touch,
      height: size.touch,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
    },
    initials: { color: ON_FILL, fontWeight: "900" },
    texts: { flex: 1, minWidth: 0 },
    name: { ...nameText, fontWeight: "800" },
    paid: { fontWeight: "900" },
    pills: { ...row, flexWrap: "wrap", gap: space[2] },
    pill: {
      paddingHorizontal: space[3],
      paddingVertical: space[1],
      borderRadius: radius.pill,
      backgroundColor: colors.surface,
    },
  }),
);
