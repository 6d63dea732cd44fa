/*
 * Shows a finished finance report as a card: its period, four totals, a short preview of the rows
 * and the export button. It keeps no state; the report and the export progress come in as props,
 * and the button calls back. The totals are taken from the report's summary and not added up from
 * the rows, so they don't depend on how many rows the preview shows.
 */
import { StyleSheet, View } from "react-native";
import { formatServerTime } from "../../../lib/dates";
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import { text } from "../../../lib/text";
import {
  makeStyles,
  nameText,
  row,
  SVButton,
  SVLabelledValue,
  SVReadTogether,
  SVSurface,
  SVText,
} from "../../../ui";
import { CATEGORY_FILTERS, labelFor, normalizeReportCategory } from "../filters";
import { movedMoney } from "../formats";
import type { FinanceReport, FinanceReportRow } from "./financeReport";

/**
 * Limits the rows drawn on the screen. A report of 45 rows shows the first 20, in the order in
 * which they came, while the count above still shows the summary's figure.
 */
const PREVIEWED_ROWS = 20;

interface ReportSummaryProps {
  report: FinanceReport;
  /**
   * Puts the export button into its loading state while the caller prepares the document.
   */
  exporting: boolean;
  onExport: () => void;
}

/**
 * An empty report still gets its card: a missing count shows as "0", and a sentence replaces the
 * preview heading. Rows are keyed by uid, then by id, and by their position if they have neither.
 */
export function ReportSummary({ report, exporting, onExport }: ReportSummaryProps) {
  const styles = useStyles();
  const { items, summary, range } = report;
  return (
    <SVSurface bordered style={styles.card}>
      <View style={styles.heading}>
        <SVText type="section">ملخص التقرير</SVText>
        <SVText type="label" color="textMuted" ltr>
          {`${range.from} — ${range.to}`}
        </SVText>
      </View>
      <View style={styles.metrics}>
        <ReportMetric label="عدد الحركات" value={text(summary.count) || "0"} />
        <ReportMetric label="إجمالي الخصم" value={rialsText(summary.total_debit, 3)} />
        <ReportMetric label="الإضافة" value={rialsText(summary.total_credit, 3)} />
        <ReportMetric label="الاسترجاع" value={rialsText(summary.total_refund, 3)} />
      </View>
      <SVText type="label" color="textMuted">
        {items.length ? "معاينة" : "لا توجد حركات في هذه الفترة بهذه الفلاتر."}
      </SVText>
      {items.slice(0, PREVIEWED_ROWS).map((item, index) => (
        <PreviewRow key={text(item.uid || item.id) || index} item={item} />
      ))}
      <SVButton
        title="تصدير PDF"
        icon="document-text-outline"
        variant="secondary"
        loading={exporting}
        onPress={onExport}
      />
    </SVSurface>
  );
}

function ReportMetric({ label, value }: { label: string; value: string }) {
  // The figures are passed as finished text, since one of them is a count and the others are
  // amounts.
  return <SVLabelledValue label={label} value={value} type="section" style={useStyles().metric} />;
}

/**
 * One row of the preview, with the title and the amount side by side and the time and category
 * below the title. A row without a title gets a general word, so that the line is not blank. The
 * time is wrapped separately because Arabic text follows it on the same line.
 */
function PreviewRow({ item }: { item: FinanceReportRow }) {
  const styles = useStyles();
  // The row's category is normalized first, so that it can be looked up among the filter chips and
  // carries the same label.
  const category = labelFor(CATEGORY_FILTERS, normalizeReportCategory(item.category));
  return (
    <SVReadTogether style={styles.row}>
      <View style={styles.texts}>
        <SVText numberOfLines={1} style={nameText}>
          {text(item.title) || "عملية"}
        </SVText>
        <SVText type="label" color="textMuted" numberOfLines={1}>
          {`${bidiLtr(formatServerTime(item.ts))} · ${category}`}
        </SVText>
      </View>
      <SVText align="left">{movedMoney(item)}</SVText>
    </SVReadTogether>
  );
}

/**
 * At a minimum of 45% two figures fit side by side and a third does not, so the four make two
 * lines of two, and flexGrow fills the rest. In a preview row, minWidth 0 lets a long title shrink
 * instead of pushing the amount out.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: { gap: space[3], padding: space[4] },
    heading: { ...row, flexWrap: "wrap", justifyContent: "space-between", columnGap: space[3] },
    metrics: { ...row, flexWrap: "wrap", alignItems: "stretch", gap: space[2] },
    // As wide as its figure, which must not wrap. A long figure gets a line of its own.
    metric: {
      flexGrow: 1,
      minWidth: "45%",
      padding: space[3],
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    row: {
      ...row,
      gap: space[3],
      paddingBottom: space[2],
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.line,
    },
    texts: { flex: 1, minWidth: 0 },
  }),
);
