/*
 * Chooses between two empty states by running the search again over the other lists. With no match
 * there, it explains how debts get into the book; otherwise it offers one button for each list
 * with a match, which hands that list's filter to the parent.
 */
import { StyleSheet } from "react-native";
import { dismissKeyboard } from "../../../platform/keyboard";
import { SV_SPACE, SVButton, SVEmptyState } from "../../../ui";
import type { DebtorSummary } from "../model/summaries";
import { filtersWithResults, visibleCustomers, type BookFilter } from "./bookList";

interface NoCustomersProps {
  /**
   * The customers of the whole book, not those the filter left: matches elsewhere are found among
   * them.
   */
  customers: readonly DebtorSummary[];
  filter: BookFilter;
  search: string;
  onChoose: (filter: BookFilter) => void;
}

const WHAT_COMES_HERE = "عند تسجيل عملية كدين ستظهر هنا باسم العميل.";
const FROM_ANOTHER_PHONE =
  "لإحضار دفتر من هاتف آخر اضغط «تصدير يدوي» هناك وأرسل الملف إلى هذا الهاتف، ثم اضغط «استيراد» هنا واختره.";

/** Shown if the list is empty. If a search finds the customer in another list, names that list and opens it. */
export function NoCustomers({ customers, filter, search, onChoose }: NoCustomersProps) {
  // Empty without a search. Under "all", the open and paid lists can't have a match if this list
  // has none, so only the archived one can be named.
  const elsewhere = filtersWithResults(customers, search).filter(({ value }) => value !== filter);
  if (!elsewhere.length) {
    // Ignores the filter and the search, so the advice about another phone doesn't appear just
    // because a search failed. Archived customers aren't counted, as "all" leaves them out.
    const isBookEmpty = visibleCustomers(customers, "all", "").length === 0;
    return (
      <SVEmptyState
        icon="receipt-outline"
        title="لا توجد ديون مطابقة"
        description={isBookEmpty ? `${WHAT_COMES_HERE}\n${FROM_ANOTHER_PHONE}` : WHAT_COMES_HERE}
      />
    );
  }
  return (
    <SVEmptyState
      icon="search-outline"
      title={`توجد نتائج في ${elsewhere.map(({ label }) => `«${label}»`).join(" و")}.`}
      style={styles.nearSearch}
    >
      {elsewhere.map(({ value, label }) => (
        <SVButton
          key={value}
          variant="secondary"
          title={`عرض «${label}»`}
          onPress={() => {
            // The keyboard covers the results.
            dismissKeyboard();
            onChoose(value);
          }}
        />
      ))}
    </SVEmptyState>
  );
}

// The button is in view on a small phone.
const styles = StyleSheet.create({ nearSearch: { paddingVertical: SV_SPACE[2] } });
