/*
 * Shows the debt book as one scrolling list, with the totals, backup buttons, search and filter in
 * its header. The filter and the search text are kept here, while customers, backups and
 * refreshing belong to the parent. visibleCustomers picks the rows from both values, and a tap on
 * a row passes the customer's key to the parent. If no row is left, NoCustomers gets the same
 * values as the list and can change the filter.
 */
import { useDeferredValue, useState } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { row, SearchBox, SV_SPACE, SVButton, SVChoiceChips, SVRefreshControl, SVText } from "../../../ui";
import type { DebtorSummary } from "../model/summaries";
import { OpenCreditSaleNotice } from "../openSales/OpenCreditSaleNotice";
import { BOOK_FILTERS, bookTotals, visibleCustomers, type BookFilter } from "./bookList";
import { BookSummary } from "./BookSummary";
import { CustomerRow } from "./CustomerRow";
import { NoCustomers } from "./NoCustomers";
import type { Backups } from "./useBackups";

interface CustomerListProps {
  /**
   * The whole book, unfiltered: the totals in the header are worked out from it, so searching
   * doesn't change them.
   */
  customers: readonly DebtorSummary[];
  backups: Backups;
  isRefreshing: boolean;
  onRefresh: () => void;
  /**
   * The key also identifies the row in the list, so it must be unique among the customers.
   */
  onOpen: (customerKey: string) => void;
  onAddDebt: () => void;
}

export function CustomerList(props: CustomerListProps) {
  const { customers, backups, isRefreshing, onRefresh, onOpen, onAddDebt } = props;
  const [filter, setFilter] = useState<BookFilter>("open");
  const [search, setSearch] = useState("");
  // The chip and the typed letter are drawn at once, and the list afterwards.
  const shown = { filter: useDeferredValue(filter), search: useDeferredValue(search) };
  // Uses the deferred pair, as NoCustomers does, so that the rows and the text for an empty list
  // belong to the same search.
  const visible = visibleCustomers(customers, shown.filter, shown.search);

  // The header is passed as an element and not as an inline component, which would be a new type
  // on each render and make the search box lose its focus while typing. "handled" lets a button or
  // row react to the first tap while the keyboard is open. A windowSize of 5 keeps about two
  // screens of rows above and below the visible one.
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
      ListEmptyComponent={<NoCustomers customers={customers} {...shown} onChoose={setFilter} />}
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

/**
 * The header sets its own side padding, because the list's content style has only top and bottom
 * padding. With flex 1 the two backup buttons share their row equally.
 */
const styles = StyleSheet.create({
  header: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[3] },
  backups: { ...row, gap: SV_SPACE[2] },
  backup: { flex: 1 },
  content: { paddingTop: SV_SPACE[2], paddingBottom: SV_SPACE[8] },
});
