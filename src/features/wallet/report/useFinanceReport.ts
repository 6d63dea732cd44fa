/*
 * Holds the state of the report tab and runs its two actions, showing a report and exporting it as
 * a PDF. Both build a query from the same choices. Showing fetches one page and keeps the answer
 * for the next time, while exporting fetches all pages, builds the HTML and passes it to
 * `sharePdf`. Failures of either end up in the one `message`.
 */
import { useState } from "react";
import { sharePdf } from "../../../files/sharePdf";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { yemenDay } from "../../../lib/dates";
import { errorText } from "../../../lib/errors";
import type { UserInfo } from "../../../services/account/userInfo";
import type { OperationRecord } from "../../../services/operations/ledger";
import { serverNow } from "../../../services/serverClock";
import { CATEGORY_FILTERS, KIND_FILTERS, labelFor, STATUS_FILTERS } from "../filters";
import { buildReportHtml } from "./agentReport";
import {
  buildReportQuery,
  initialReportChoices,
  type FinanceReport,
  type ReportChoices,
} from "./financeReport";
import { EXPORT_PAGE_SIZE, fetchReport, fetchWholeReport } from "./reportCalls";

const SHOWN_PAGE_SIZE = 80;

/**
 * The report tab's choices and the last report shown, kept while the log is open. `operations` are the log's: a report
 * is asked for again once they have changed.
 */
export function useFinanceReport(userInfo: UserInfo | null, operations: readonly OperationRecord[]) {
  const [choices, setChoices] = useState(() => initialReportChoices(serverNow()));
  // Showing and exporting each have their own guard, so one doesn't hold up the other.
  const [loading, loadAlone] = useOneAtATime();
  const [exporting, exportAlone] = useOneAtATime();
  const [message, setMessage] = useState("");
  const [report, setReport] = useState<FinanceReport | null>(null);
  // The map is kept in state only to stay the same object between renders. Filling it causes no
  // render; `setReport` does that.
  const [answered] = useState(
    () => new Map<string, { fetched: FinanceReport; operations: readonly OperationRecord[] }>(),
  );
  const captureCurrent = useOwnerCapture();

  const showReport = () => {
    const query = buildReportQuery(choices, SHOWN_PAGE_SIZE, serverNow());
    setMessage(query ? "" : "تحقق من الفترة المخصصة. استخدم الصيغة YYYY-MM-DD.");
    if (!query) return;
    // The key holds the resolved days as well as the filters, so the choice of today has a new key
    // after midnight.
    const key = JSON.stringify(query);
    const known = answered.get(key);
    // The arrays are compared by identity. The caller must pass the same array while nothing has
    // changed, or each call asks the server again.
    if (known?.operations === operations) {
      setReport(known.fetched);
      return;
    }
    void loadAlone(() =>
      fetchReport(query)
        .then((fetched) => {
          // Stores the operations of the render that asked. If the log changes while the request
          // runs, this answer already counts as old.
          answered.set(key, { fetched, operations });
          setReport(fetched);
        })
        .catch((error: unknown) => setMessage(errorText(error, "تعذر تجهيز التقرير."))),
    );
  };

  /** Exports a report for the current choices, even if the one on the screen is older. */
  const exportReport = () => {
    const query = buildReportQuery(choices, EXPORT_PAGE_SIZE, serverNow());
    if (!query) return;
    // Captured before the first request, because the pages may arrive after the log was left. It
    // is checked before the HTML is built and handed to `sharePdf` for the time after that.
    const isCurrent = captureCurrent();
    void exportAlone(() => {
      setMessage("");
      return fetchWholeReport(query)
        .then((whole) => {
          if (!isCurrent()) return undefined;
          const html = buildReportHtml({ ...whole, filters: filterLine(choices), userInfo });
          return sharePdf(html, {
            name: `تقرير العمليات ${yemenDay(serverNow())}`,
            dialogTitle: "تقرير العمليات",
            landscape: true,
            isWanted: isCurrent,
          });
        })
        .catch((error: unknown) => setMessage(errorText(error, "تعذر تصدير التقرير.")));
    });
  };

  return {
    choices,
    // Merges into the latest choices, so several changes before the next render don't undo each
    // other.
    change: (change: Partial<ReportChoices>) => setChoices((current) => ({ ...current, ...change })),
    loading,
    exporting,
    message,
    report,
    showReport,
    exportReport,
  };
}

/**
 * Turns the chosen keys into the labels printed in the report. The search is printed as typed,
 * though the query may carry only its digits.
 */
function filterLine({ category, kind, status, search }: ReportChoices) {
  return {
    category: labelFor(CATEGORY_FILTERS, category),
    kind: labelFor(KIND_FILTERS, kind),
    status: labelFor(STATUS_FILTERS, status),
    search: search.trim(),
  };
}
