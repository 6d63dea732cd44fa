/*
 * Joins the parts of the debt book into one screen. A single ledger hook feeds the list, the
 * backups and the changes to customers, so they all work on the same book. The summaries are
 * derived from its ledger, and the open customer is found among them by key, so a change to the
 * ledger reaches the list and the open sheet together. The body shows the list once there is a
 * ledger, otherwise the problem, otherwise a spinner.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import type { ScreenProps } from "../../../frame/navigation";
import {
  SV_SPACE,
  SVButton,
  SVEmptyState,
  SVIconButton,
  SVPage,
  SVSpinner,
  SVText,
  SVTopBar,
  useSVTheme,
} from "../../../ui";
import { CustomerModal } from "../customer/CustomerModal";
import { NewDebtSheet } from "../customer/NewDebtSheet";
import { useCustomerChanges } from "../customer/useCustomerChanges";
import { getCustomerKey } from "../model/customers";
import { aggregateLedgerCustomers } from "../model/summaries";
import { useDebtAccountLedger } from "../useDebtAccountLedger";
import { CustomerList } from "./CustomerList";
import { useBackups } from "./useBackups";

/** The agent's own customers who bought on credit: what each of them owes, and every payment. */
export function DebtsScreen({ navigation }: ScreenProps) {
  const { userInfo } = useApp();
  const book = useDebtAccountLedger(userInfo);
  const backups = useBackups(book);
  const changes = useCustomerChanges(book);
  // Only the key is kept. A stored summary would go on showing the old balance after a payment.
  const [openKey, setOpenKey] = useState("");
  const [isAddingDebt, setAddingDebt] = useState(false);
  const { colors } = useSVTheme();

  // Stays empty-handed until there is a ledger. A book without customers gives an empty array,
  // which is truthy, so it shows the list and not the spinner. As the list is checked before the
  // problem, a book already loaded stays in view if a later refresh fails but leaves the ledger in
  // place.
  const customers = book.ledger && aggregateLedgerCustomers(book.ledger);
  // Undefined if no summary has the key, and then no sheet is shown. A key set before its customer
  // is in the ledger opens the sheet as soon as the summary appears.
  const openCustomer = customers?.find(({ customerKey }) => customerKey === openKey);
  return (
    <SVPage safeBottom>
      <SVTopBar
        title="دفتر الديون"
        subtitle="العملاء والحركات والدفعات"
        onBack={navigation.goBack}
        right={
          book.isRefreshing ? (
            <SVSpinner label="جاري التحديث" color={colors.primary} />
          ) : (
            <SVIconButton icon="refresh" label="تحديث دفتر الديون" onPress={book.onRefresh} />
          )
        }
      />
      {customers ? (
        <CustomerList
          customers={customers}
          backups={backups}
          isRefreshing={book.isRefreshing}
          onRefresh={book.onRefresh}
          onOpen={setOpenKey}
          onAddDebt={() => setAddingDebt(true)}
        />
      ) : book.problem ? (
        <SVEmptyState icon="alert-circle-outline" title="تعذر تحميل الدفتر" description={book.problem}>
          <SVButton title="إعادة المحاولة" icon="refresh" onPress={book.onRefresh} />
          <SVButton
            variant="secondary"
            title="استيراد نسخة احتياطية"
            icon="folder-open-outline"
            loading={backups.isImporting}
            onPress={backups.handleImportBackup}
          />
        </SVEmptyState>
      ) : (
        <View style={styles.loading}>
          <SVSpinner size="large" color={colors.primary} />
          <SVText color="textMuted">جاري تحميل دفتر الديون...</SVText>
        </View>
      )}
      {isAddingDebt ? (
        <NewDebtSheet
          changes={changes}
          onClose={() => setAddingDebt(false)}
          onSaved={(customerName) => {
            setAddingDebt(false);
            // The sheet reports a name, but customers are found by key, so the name must go
            // through the same function as the keys of the summaries. The new customer's sheet
            // then takes the place of this one.
            setOpenKey(getCustomerKey(customerName));
          }}
        />
      ) : null}
      {openCustomer ? (
        <CustomerModal
          // The amounts typed for one customer are never another's.
          key={openCustomer.customerKey}
          customer={openCustomer}
          agent={userInfo}
          changes={changes}
          onClose={() => setOpenKey("")}
        />
      ) : null}
    </SVPage>
  );
}

const styles = StyleSheet.create({
  loading: { flex: 1, alignItems: "center", justifyContent: "center", gap: SV_SPACE[3] },
});
