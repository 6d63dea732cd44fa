/*
 * Lays out the form for a finance report: period, filters, search, the button that requests it
 * and, below, the result. The choices, the message and the report belong to the finance object
 * passed in, so this component holds just two refs for scrolling. Edits go out through change as
 * small patches, and showReport is called by the button. When a report arrives, an effect scrolls
 * to the button so that the result comes into view.
 */
import { useEffect, useRef } from "react";
import { StyleSheet, View, type ScrollView } from "react-native";
import {
  row,
  SearchBox,
  SV_SPACE,
  SVButton,
  SVKeyboardForm,
  SVNotice,
  SVSurface,
  SVText,
  SVTextField,
} from "../../../ui";
import { FilterRow } from "../FilterRow";
import { REPORT_PERIOD_FILTERS } from "./financeReport";
import { CATEGORY_FILTERS, KIND_FILTERS, STATUS_FILTERS } from "../filters";
import { ReportSummary } from "./ReportSummary";
import type { useFinanceReport } from "./useFinanceReport";

/**
 * The prop's type is derived from the hook, so a change to what useFinanceReport returns shows up
 * here as a type error.
 */
export function ReportTab({ finance }: { finance: ReturnType<typeof useFinanceReport> }) {
  // The two date fields appear just for the period "custom". Their text is held in choices and not
  // in the fields, so removing the fields from the screen does not itself discard what was typed.
  const { choices, change, message, report } = finance;
  const scrollView = useRef<ScrollView>(null);
  // A ref and not state, because the position is needed at the next scroll and not for drawing;
  // state would cause an extra render after each layout. It is measured anew when the date fields
  // or a message move the button.
  const buttonTop = useRef(0);

  // On a small screen a new report would appear unseen, below the button that asked for it.
  useEffect(() => {
    // Runs for a new report object and not for a changed filter or a running export, which would
    // pull the screen away from the agent's hand. A cleared report causes no scroll. The
    // subtracted space leaves a small gap above the button: at 600 with a gap of 12, the scroll
    // goes to 588.
    if (report) scrollView.current?.scrollTo({ y: buttonTop.current - SV_SPACE[3], animated: true });
  }, [report]);

  // The form hands its onFocus to the text fields and the search box, so a new input here needs it
  // as well. The fragment adds no view, so the button's measured position counts from the same
  // parent as the cards above it.
  return (
    <SVKeyboardForm contentContainerStyle={styles.content} scrollRef={scrollView}>
      {(onFocus) => (
        <>
          <SVSurface bordered style={styles.card}>
            <SVText type="section">الفترة</SVText>
            <FilterRow
              caption="الفترة"
              showCaption={false}
              layout="fill"
              filters={REPORT_PERIOD_FILTERS}
              activeKey={choices.period}
              onChange={(period) => change({ period })}
            />
            {choices.period === "custom" ? (
              <View style={styles.days}>
                <SVTextField
                  ltr
                  label="من"
                  placeholder="YYYY-MM-DD"
                  value={choices.customFrom}
                  onChangeText={(customFrom) => change({ customFrom })}
                  onFocus={onFocus}
                  style={styles.day}
                />
                <SVTextField
                  ltr
                  label="إلى"
                  placeholder="YYYY-MM-DD"
                  value={choices.customTo}
                  onChangeText={(customTo) => change({ customTo })}
                  onFocus={onFocus}
                  style={styles.day}
                />
              </View>
            ) : null}
          </SVSurface>
          <SVSurface bordered style={styles.card}>
            <SVText type="section">الفلاتر</SVText>
            <FilterRow
              caption="التصنيف"
              filters={CATEGORY_FILTERS}
              activeKey={choices.category}
              onChange={(category) => change({ category })}
            />
            <FilterRow
              caption="التأثير المالي"
              filters={KIND_FILTERS}
              activeKey={choices.kind}
              onChange={(kind) => change({ kind })}
            />
            <FilterRow
              caption="الحالة"
              filters={STATUS_FILTERS}
              activeKey={choices.status}
              onChange={(status) => change({ status })}
            />
            <SearchBox
              text={choices.search}
              onChange={(search) => change({ search })}
              onFocus={onFocus}
              placeholder="رقم، وصف أو مرجع"
            />
          </SVSurface>
          {message ? <SVNotice tone="danger" text={message} /> : null}
          <View onLayout={({ nativeEvent }) => (buttonTop.current = nativeEvent.layout.y)}>
            <SVButton
              title="عرض التقرير"
              icon="analytics-outline"
              loading={finance.loading}
              onPress={finance.showReport}
            />
          </View>
          {report ? (
            <ReportSummary report={report} exporting={finance.exporting} onExport={finance.exportReport} />
          ) : null}
        </>
      )}
    </SVKeyboardForm>
  );
}

/**
 * Both date fields have flex 1 and so share the line equally.
 */
const styles = StyleSheet.create({
  content: { gap: SV_SPACE[4], padding: SV_SPACE.page },
  card: { gap: SV_SPACE[3], padding: SV_SPACE[4] },
  days: { ...row, gap: SV_SPACE[3] },
  day: { flex: 1 },
});
