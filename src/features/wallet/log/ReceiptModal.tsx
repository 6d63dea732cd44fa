/*
 * Shows one operation in a modal sheet, with its status first, then its details, a reference to
 * copy and the actions. The parent decides which operation is open: a record shows the sheet, null
 * removes it. Checking the status again is also left to the parent, which passes back the key of
 * the running check.
 */
import { ScrollView, StyleSheet } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import type { UserInfo } from "../../../services/account/userInfo";
import type { OperationRecord } from "../../../services/operations/ledger";
import { publicOperationReference } from "../../../services/operations/references";
import {
  makeStyles,
  nameText,
  SVButton,
  SVCopyValue,
  SVLabelledValue,
  SVSafeModal,
  SVSheetHead,
} from "../../../ui";
import { formatDateTime } from "../formats";
import {
  categoryIcon,
  isPending,
  operationKey,
  signedMoney,
  statusDisplay,
  targetText,
} from "./operationDisplay";
import { ReceiptActions } from "./ReceiptActions";

interface ReceiptModalProps {
  /**
   * Null means closed, so there is no separate visible flag that could disagree with it.
   */
  operation: OperationRecord | null;
  userInfo: UserInfo | null;
  onClose: () => void;
  onReread: (operation: OperationRecord) => void;
  /**
   * Shared with the list. While "A" is being checked, the sheet of A shows a loading button, and
   * the sheet of another pending operation B a disabled one.
   */
  rereadKey: string;
}

/** The details of one operation, to be read, checked again or handed to the customer. */
export function ReceiptModal({ operation, userInfo, onClose, onReread, rereadKey }: ReceiptModalProps) {
  const styles = useStyles();
  // Must come after useStyles, because React needs the same hooks in each render, whether or not
  // an operation is open.
  if (!operation) return null;
  const status = statusDisplay(operation);
  // The balance is tested against null and not for truth, so a balance of 0 is still shown. The
  // target's label depends on the category, since a wallet operation names a customer or details
  // rather than a number. The check button appears only while the operation is pending and goes
  // away once an updated record is passed in.
  return (
    <SVSafeModal label="تفاصيل العملية" visible onRequestClose={onClose} maxHeight="86%">
      <SVSheetHead
        icon={categoryIcon(operation)}
        title="تفاصيل العملية"
        subtitle={operation.title}
        onClose={onClose}
      />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <SVLabelledValue
          label="الحالة"
          value={status.label}
          inRow
          type="section"
          color={status.color}
          style={styles.status}
        />
        <Detail label="الخدمة" value={operation.title} />
        <Detail
          label={operation.category === "wallet" ? "العميل / التفاصيل" : "الرقم / الهدف"}
          value={targetText(operation)}
        />
        <Detail label="المبلغ" value={signedMoney(operation)} />
        {operation.balanceAfter !== null ? (
          <Detail label="الرصيد بعد العملية" value={rialsText(operation.balanceAfter, 3)} />
        ) : null}
        <Detail label="التاريخ" value={bidiLtr(formatDateTime(operation.timestamp))} />
        <SVCopyValue
          prominent
          label="رقم العملية"
          value={publicOperationReference(operation)}
          style={styles.reference}
        />
        {isPending(operation) ? (
          <SVButton
            title="تحديث الحالة"
            icon="refresh-outline"
            disabled={rereadKey !== "" && rereadKey !== operationKey(operation)}
            loading={rereadKey === operationKey(operation)}
            onPress={() => onReread(operation)}
            style={styles.reread}
          />
        ) : null}
        <ReceiptActions operation={operation} userInfo={userInfo} />
      </ScrollView>
    </SVSafeModal>
  );
}

/**
 * One line of the details. The value can be selected, so the agent can copy a part of it, such as
 * a phone number.
 */
function Detail({ label, value }: { label: string; value: string }) {
  const styles = useStyles();
  return (
    <SVLabelledValue
      label={label}
      value={value}
      inRow
      selectable
      style={styles.detail}
      valueStyle={styles.value}
    />
  );
}

/**
 * The value may shrink, so a long one wraps beside its label instead of pushing it out of the row.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    content: { paddingHorizontal: space.page, paddingBottom: space[4] },
    status: {
      padding: space[3],
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    detail: {
      columnGap: space[4],
      paddingVertical: space[3],
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.line,
    },
    reference: { marginTop: space[2] },
    reread: { marginTop: space[3] },
    value: { ...nameText, flexShrink: 1, fontWeight: "800" },
  }),
);
