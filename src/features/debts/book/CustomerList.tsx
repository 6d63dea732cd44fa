import { useDeferredValue, useState } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import {
  row,
  SearchBox,
  SV_SPACE,
  SVButton,
  SVChoiceChips,
  SVEmptyState,
  SVRefreshControl,
  SVText,
} from "../../../ui";
import type { DebtorSummary } from "../model/summaries";
import { OpenCreditSaleNotice } from "../openSales/OpenCreditSaleNotice";
import { BOOK_FILTERS, bookTotals, visibleCustomers, type BookFilter } from "./bookList";
import { BookSummary } from "./BookSummary";
import { CustomerRow } from "./CustomerRow";
import type { Backups } from "./useBackups";

interface CustomerListProps {
  customers: readonly DebtorSummary[];
  backups: Backups;
  isRefreshing: boolean;
  onRefresh: () => void;
  onOpen: (customerKey: string) => void;
  onAddDebt: () => void;
}

const WHAT_COMES_HERE = "عند تسجيل عملية كدين ستظهر هنا باسم العميل.";
const FROM_ANOTHER_PHONE =
  "لإحضار دفتر من هاتف آخر اضغط «تصدير يدوي» هناك وأرسل الملف إلى هذا الهاتف، ثم اضغط «استيراد» هنا واختره.";

export function CustomerList(props: CustomerListProps) {
  const { customers, backups, isRefreshing, onRefresh, onOpen, onAddDebt } = props;
  const [filter, setFilter] = useState<BookFilter>("open");
  const [search, setSearch] = useState("");
  // The chip and the typed letter are drawn at once, and the list afterwards.
  const visible = visibleCustomers(customers, useDeferredValue(filter), useDeferredValue(search));

  const isEmpty = visibleCustomers(customers, "all", "").length === 0;

  return (
    <FlatList
      data={visible}
      keyExtractor={({ customerKey }) => customerKey}
      renderItem={({ item }) => <CustomerRow customer={item} onOpen={onOpen} />}
      ListHeaderComponent={
        <View style={styles.header}>
          {/* The book is taken to another phone from here, and these debts aren't in it yet. */}
          <OpenCreditSaleNotice />
          <BookSummary totals={bookTotals(customers)} onAddDebt={onAddDebt} />
          <View style={styles.backups}>
            <SVButton
              compact
              variant="secondary"
              title="تصدير يدوي"
              icon="share-social-outline"
              loading={backups.isExporting}
              onPress={backups.handleShareBackup}
              style={styles.backup}
            />
            <SVButton
              compact
              variant="secondary"
              title="استيراد"
              icon="folder-open-outline"
              loading={backups.isImporting}
              onPress={backups.handleImportBackup}
              style={styles.backup}
            />
          </View>
          <SVText type="label" color="textMuted">
            الدفتر محفوظ على هذا الهاتف وحده.
          </SVText>
          <SearchBox
            text={search}
            onChange={setSearch}
            placeholder="بحث باسم العميل، الرقم، الخدمة أو المبلغ..."
          />
          <SVChoiceChips
            label="العملاء"
            layout="fill"
            choices={BOOK_FILTERS}
            selected={filter}
            onSelect={setFilter}
          />
        </View>
      }
      ListEmptyComponent={
        <SVEmptyState
          icon="receipt-outline"
          title="لا توجد ديون مطابقة"
          description={isEmpty ? `${WHAT_COMES_HERE}\n${FROM_ANOTHER_PHONE}` : WHAT_COMES_HERE}
        />
      }
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      refreshControl={<SVRefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}
      initialNumToRender={8}
      maxToRenderPerBatch={8}
      updateCellsBatchingPeriod={40}
      windowSize={5}
      removeClippedSubviews
    />
  );
}

const styles = StyleSheet.create({
  header: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[3] },
  backups: { ...row, gap: SV_SPACE[2] },
  backup: { flex: 1 },
  content: { paddingTop: SV_SPACE[2], paddingBottom: SV_SPACE[8] },
});
