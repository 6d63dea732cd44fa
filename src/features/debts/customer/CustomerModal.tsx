/*
 * Renders one customer's sheet from a ready-made summary: the amount due, the totals, the forms,
 * the statement buttons, the entry lists and the buttons for the whole customer. It keeps no debt
 * figures of its own, so new ones can only arrive as a new `customer` prop. Both forms and the
 * buttons at the bottom work through the same `changes` object. One write in progress therefore
 * holds the sheet open and disables the other buttons that would change the book.
 */
import { useEffect, useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import type { UserInfo } from "../../../services/account/userInfo";
import { row, SV_SPACE, SVButton, SVLabelledValue, SVSafeModal, SVSheetHead } from "../../../ui";
import { formatPhone } from "../model/customers";
import { DEBT_CUSTOMER_STATUS } from "../model/entries";
import type { DebtorSummary } from "../model/summaries";
import { StatCell } from "../StatCell";
import { EntryList } from "./EntryList";
import { ManualDebtForm } from "./ManualDebtForm";
import { PaymentForm } from "./PaymentForm";
import { StatementButtons } from "./StatementButtons";
import type { CustomerChanges } from "./useCustomerChanges";

interface CustomerModalProps {
  customer: DebtorSummary;
  /** Named on the customer's statement. */
  agent: UserInfo | null;
  changes: CustomerChanges;
  onClose: () => void;
}

/** One customer's debts and payments, with all actions that change them. */
export function CustomerModal({ customer, agent, changes, onClose }: CustomerModalProps) {
  // `excess` goes before `balance` in the amount at the top. With an excess of 500 the label
  // speaks of an overpayment and 500 is shown; with an excess of 0 the `||` falls through to the
  // balance. The colour goes by the balance alone.
  const { name, phones, balance, excess, totalDebt, totalPaid, debtItems, payments } = customer;
  // An archived customer gets neither form, and the restore button takes the place of the archive
  // button. Deleting is offered in both states.
  const isArchived = customer.status === DEBT_CUSTOMER_STATUS.ARCHIVED;
  // A button is disabled only while some other change runs; its own change shows as loading
  // instead. During "delete", for example, the archive button is disabled and the delete button
  // shows progress.
  const { isWriting, running } = changes;
  // Null until the ScrollView is mounted, hence the optional call in the effect. The effect
  // watches both totals because a payment moves one and a new debt the other.
  const scrollView = useRef<ScrollView>(null);
  // The forms are further down, and what the customer owes now is at the top.
  useEffect(() => scrollView.current?.scrollTo({ y: 0 }), [totalDebt, totalPaid]);
  // The header and the modal's own close request both come through here, so neither can leave the
  // sheet during a write. Archiving, restoring and deleting get `onClose` itself, to be called
  // once they are saved.
  const close = () => {
    if (!isWriting) onClose();
  };
  // `visible` is constant, so the sheet is open for as long as its parent renders it. Without
  // phones the joined subtitle is an empty string, and `||` puts the "no saved number" text in its
  // place.
  return (
    <SVSafeModal
      label={name}
      visible
      keyboardDismissFirst
      onRequestClose={close}
      testID="debt-customer-sheet"
    >
      <SVSheetHead
        title={name}
        subtitle={phones.map((phone) => bidiLtr(formatPhone(phone))).join(" • ") || "لا يوجد رقم محفوظ"}
        disabled={isWriting}
        onClose={close}
      />
      <ScrollView
        ref={scrollView}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        style={styles.body}
        contentContainerStyle={styles.content}
      >
        <SVLabelledValue
          label={excess > 0 ? "دفع زيادة على ديونه، وتُخصم منها ديونه القادمة" : "المبلغ المستحق الآن"}
          labelType="body"
          value={rialsText(excess || balance, 2)}
          type="amount"
          color={balance > 0 ? "danger" : "success"}
          numberOfLines={1}
          adjustsFontSizeToFit
        />
        <View style={styles.cells}>
          <StatCell label="أصل الدين" value={rialsText(totalDebt, 2)} />
          <StatCell label="المدفوع" value={rialsText(totalPaid, 2)} success />
          <StatCell label="العمليات" value={debtItems.length} />
        </View>
        {!isArchived && balance > 0 ? <PaymentForm customer={customer} changes={changes} /> : null}
        {isArchived ? null : <ManualDebtForm customerName={name} changes={changes} />}
        <StatementButtons customer={customer} agent={agent} />
        <EntryList title="عمليات الدين" emptyText="لا توجد عمليات دين." entries={debtItems} />
        <EntryList title="الدفعات" emptyText="لا توجد دفعات مسجلة." entries={payments} />
        <View style={styles.actions}>
          {isArchived ? (
            <SVButton
              tone="success"
              title="إرجاع من المؤرشفة"
              icon="arrow-undo-outline"
              disabled={isWriting && running !== "restore"}
              loading={running === "restore"}
              onPress={() => changes.handleRestoreCustomer(customer, onClose)}
            />
          ) : (
            <SVButton
              tone="warning"
              title="أرشفة العميل"
              icon="archive-outline"
              disabled={isWriting && running !== "archive"}
              loading={running === "archive"}
              onPress={() => changes.handleArchiveCustomer(customer, onClose)}
            />
          )}
          <SVButton
            tone="danger"
            title="حذف ديون العميل"
            icon="trash-outline"
            disabled={isWriting && running !== "delete"}
            loading={running === "delete"}
            onPress={() => changes.handleDeleteCustomerDebts(customer, onClose)}
          />
        </View>
      </ScrollView>
    </SVSafeModal>
  );
}

/**
 * The body may shrink but not grow: a short sheet stays short, and a long one scrolls inside the
 * space it has.
 */
const styles = StyleSheet.create({
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[4] },
  cells: { ...row, alignItems: "stretch", flexWrap: "wrap", gap: SV_SPACE[2] },
  actions: { gap: SV_SPACE[2] },
});
