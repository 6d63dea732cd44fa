/*
 * Shows a customer's entries in steps, with a button that uncovers older ones. `EntryList` keeps
 * only the number of visible rows and cuts the array there, so it relies on the order it is given.
 * `EntryRow` decides by the entry's type which title, date form, phone and colour to show, which
 * lets one list serve debts and payments alike.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import { makeStyles, nameText, row, SVButton, SVReadTogether, SVText } from "../../../ui";
import { formatPhone } from "../model/customers";
import { DEBT_ENTRY_TYPES, type DebtItem, type DebtPayment } from "../model/entries";
import { formatDate } from "../statement/formatDate";

/**
 * Both the first count and the step. With 45 entries the list shows 20, then 40, then all 45, and
 * the button disappears with that last press.
 */
const ROWS_AT_ONCE = 20;

interface EntryListProps {
  title: string;
  emptyText: string;
  /** Newest first. */
  entries: readonly (DebtItem | DebtPayment)[];
}

/** A customer's debts or payments; older ones show when asked for. */
export function EntryList({ title, emptyText, entries }: EntryListProps) {
  const styles = useStyles();
  // Counts rows, not particular entries: a new entry at the top pushes the last visible one back
  // under the button. The count lasts while the list stays mounted.
  const [shownCount, setShownCount] = useState(ROWS_AT_ONCE);
  return (
    <View>
      <SVText type="section">{title}</SVText>
      {entries.length === 0 ? (
        <SVText color="textMuted" style={styles.empty}>
          {emptyText}
        </SVText>
      ) : null}
      {entries.slice(0, shownCount).map((entry) => (
        <EntryRow key={entry.id} entry={entry} />
      ))}
      {entries.length > shownCount ? (
        <SVButton
          compact
          variant="ghost"
          title="عرض الأقدم"
          icon="chevron-down-outline"
          onPress={() => setShownCount((count) => count + ROWS_AT_ONCE)}
        />
      ) : null}
    </View>
  );
}

function EntryRow({ entry }: { entry: DebtItem | DebtPayment }) {
  const styles = useStyles();
  // Also narrows the union for TypeScript, so the fields that only debts have can be read below
  // without a cast.
  const isDebt = entry.type === DEBT_ENTRY_TYPES.DEBT_ITEM;
  // `||` rather than `??`, so that an empty string moves on to the next choice too. A debt with an
  // empty `serviceName` and the `pkgName` "A" is titled "A"; with both empty it gets the general
  // word for a debt.
  const title = isDebt ? entry.serviceName || entry.pkgName || "دين" : entry.note || "دفعة";
  // The separator belongs to the phone, so an entry without one ends with its date and leaves no
  // loose dot.
  const phone = isDebt && entry.phone ? ` • ${bidiLtr(formatPhone(entry.phone))}` : "";
  return (
    <SVReadTogether style={styles.entry}>
      <View style={styles.texts}>
        <SVText numberOfLines={2} style={styles.title}>
          {title}
        </SVText>
        <SVText type="label" color="textMuted">
          {bidiLtr(formatDate(entry.timestamp, !isDebt)) + phone}
        </SVText>
      </View>
      <SVText color={isDebt ? "danger" : "success"} align="left" style={styles.amount}>
        {rialsText(entry.amount, 2)}
      </SVText>
    </SVReadTogether>
  );
}

const useStyles = makeStyles(({ colors, space }) =>
  StyleSheet.create({
    empty: { paddingVertical: space[2] },
    entry: {
      ...row,
      gap: space[3],
      paddingVertical: space[3],
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.lineStrong,
    },
    texts: { flex: 1, minWidth: 0 },
    title: { ...nameText, fontWeight: "800" },
    amount: { fontWeight: "900" },
  }),
);
