import { StyleSheet, View } from "react-native";
import { formatServerTime } from "../../../lib/dates";
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import { text } from "../../../lib/text";
import { nameText, row, SVButton, SVReadTogether, SVSurface, SVText, themedStyles } from "../../../ui";
import { CATEGORY_FILTERS, labelFor, normalizeReportCategory } from "../filters";
import { movedMoney } from "../formats";
import type { FinanceReport, FinanceReportRow } from "./financeReport";

const PREVIEWED_ROWS = 20;

interface ReportSummaryProps {
  isDarkMode: boolean;
  report: FinanceReport;
  exporting: boolean;
  onExport: () => void;
}

export function ReportSummary({ isDarkMode, report, exporting, onExport }: ReportSummaryProps) {
  const styles = stylesOf(isDarkMode);
  const { items, summary, range } = report;
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <View style={styles.heading}>
        <SVText isDarkMode={isDarkMode} type="section">
          ملخص التقرير
        </SVText>
        <SVText isDarkMode={isDarkMode} type="label" color="textMuted" ltr>
          {`${range.from} — ${range.to}`}
        </SVText>
      </View>
      <View style={styles.metrics}>
        <ReportMetric isDarkMode={isDarkMode} label="عدد الحركات" value={text(summary.count) || "0"} />
        <ReportMetric
          isDarkMode={isDarkMode}
          label="إجمالي الخصم"
          value={rialsText(summary.total_debit, 3)}
        />
        <ReportMetric isDarkMode={isDarkMode} label="الإضافة" value={rialsText(summary.total_credit, 3)} />
        <ReportMetric isDarkMode={isDarkMode} label="الاسترجاع" value={rialsText(summary.total_refund, 3)} />
      </View>
      <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
        {items.length ? "معاينة" : "لا توجد حركات في هذه الفترة بهذه الفلاتر."}
      </SVText>
      {items.slice(0, PREVIEWED_ROWS).map((item, index) => (
        <PreviewRow key={text(item.uid || item.id) || index} isDarkMode={isDarkMode} item={item} />
      ))}
      <SVButton
        isDarkMode={isDarkMode}
        title="تصدير PDF"
        icon="document-text-outline"
        variant="secondary"
        loading={exporting}
        onPress={onExport}
      />
    </SVSurface>
  );
}

function ReportMetric({ isDarkMode, label, value }: { isDarkMode: boolean; label: string; value: string }) {
  return (
    <SVReadTogether style={stylesOf(isDarkMode).metric}>
      <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
        {label}
      </SVText>
      <SVText isDarkMode={isDarkMode} type="section">
        {value}
      </SVText>
    </SVReadTogether>
  );
}

function PreviewRow({ isDarkMode, item }: { isDarkMode: boolean; item: FinanceReportRow }) {
  const styles = stylesOf(isDarkMode);
  const category = labelFor(CATEGORY_FILTERS, normalizeReportCategory(item.category));
  return (
    <SVReadTogether style={styles.row}>
      <View style={styles.texts}>
        <SVText isDarkMode={isDarkMode} numberOfLines={1} style={nameText}>
          {text(item.title) || "عملية"}
        </SVText>
        <SVText isDarkMode={isDarkMode} type="label" color="textMuted" numberOfLines={1}>
          {`${bidiLtr(formatServerTime(item.ts))} · ${category}`}
        </SVText>
      </View>
      <SVText isDarkMode={isDarkMode} align="left">
        {movedMoney(item)}
      </SVText>
    </SVReadTogether>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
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
