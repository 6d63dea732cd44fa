import { ScrollView, StyleSheet } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import type { UserInfo } from "../../../services/account/userInfo";
import type { OperationRecord } from "../../../services/operations/ledger";
import { publicOperationReference } from "../../../services/operations/references";
import {
  nameText,
  row,
  SVButton,
  SVCopyValue,
  SVReadTogether,
  SVSafeModal,
  SVSheetHead,
  SVText,
  themedStyles,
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
  isDarkMode: boolean;
  operation: OperationRecord | null;
  userInfo: UserInfo | null;
  onClose: () => void;
  onReread: (operation: OperationRecord) => void;
  rereadKey: string;
}

/** The details of one operation, to be read, checked again or handed to the customer. */
export function ReceiptModal({
  isDarkMode,
  operation,
  userInfo,
  onClose,
  onReread,
  rereadKey,
}: ReceiptModalProps) {
  if (!operation) return null;

  const styles = stylesOf(isDarkMode);
  const status = statusDisplay(operation);
  return (
    <SVSafeModal
      isDarkMode={isDarkMode}
      label="تفاصيل العملية"
      visible
      onRequestClose={onClose}
      maxHeight="86%"
    >
      <SVSheetHead
        isDarkMode={isDarkMode}
        icon={categoryIcon(operation)}
        title="تفاصيل العملية"
        subtitle={operation.title}
        onClose={onClose}
      />
      <ScrollView contentContainerStyle={styles.content}>
        <SVReadTogether style={styles.status}>
          <SVText isDarkMode={isDarkMode} color="textMuted">
            الحالة
          </SVText>
          <SVText isDarkMode={isDarkMode} type="section" color={status.color}>
            {status.label}
          </SVText>
        </SVReadTogether>
        <Detail isDarkMode={isDarkMode} label="الخدمة" value={operation.title} />
        <Detail
          isDarkMode={isDarkMode}
          label={operation.category === "wallet" ? "العميل / التفاصيل" : "الرقم / الهدف"}
          value={targetText(operation)}
        />
        <Detail isDarkMode={isDarkMode} label="المبلغ" value={signedMoney(operation)} />
        {operation.balanceAfter !== null ? (
          <Detail
            isDarkMode={isDarkMode}
            label="الرصيد بعد العملية"
            value={rialsText(operation.balanceAfter, 3)}
          />
        ) : null}
        <Detail
          isDarkMode={isDarkMode}
          label="التاريخ"
          value={bidiLtr(formatDateTime(operation.timestamp))}
        />
        <SVCopyValue
          isDarkMode={isDarkMode}
          prominent
          label="رقم العملية"
          value={publicOperationReference(operation)}
          style={styles.reference}
        />
        {isPending(operation) ? (
          <SVButton
            isDarkMode={isDarkMode}
            title="تحديث الحالة"
            icon="refresh-outline"
            disabled={rereadKey !== "" && rereadKey !== operationKey(operation)}
            loading={rereadKey === operationKey(operation)}
            onPress={() => onReread(operation)}
            style={styles.reread}
          />
        ) : null}
        <ReceiptActions isDarkMode={isDarkMode} operation={operation} userInfo={userInfo} />
      </ScrollView>
    </SVSafeModal>
  );
}

function Detail({ isDarkMode, label, value }: { isDarkMode: boolean; label: string; value: string }) {
  const styles = stylesOf(isDarkMode);
  return (
    <SVReadTogether style={styles.detail}>
      <SVText isDarkMode={isDarkMode} color="textMuted">
        {label}
      </SVText>
      <SVText isDarkMode={isDarkMode} selectable style={styles.value}>
        {value}
      </SVText>
    </SVReadTogether>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    content: { paddingHorizontal: space.page, paddingBottom: space[4] },
    status: {
      ...row,
      justifyContent: "space-between",
      padding: space[3],
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    detail: {
      ...row,
      justifyContent: "space-between",
      gap: space[4],
      paddingVertical: space[3],
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.line,
    },
    reference: { marginTop: space[2] },
    reread: { marginTop: space[3] },
    value: { ...nameText, flexShrink: 1, fontWeight: "800" },
  }),
);
