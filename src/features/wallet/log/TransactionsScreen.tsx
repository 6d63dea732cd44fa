/*
 * Joins the log's hooks and hands their results to two tabs and one details sheet. The feed is the
 * common source: the list, the open operation and the finance report are all derived from it. The
 * hooks run here and not inside the tabs, so their state outlives a change of tab. The server is
 * asked once on opening and again whenever the agent refreshes.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet } from "react-native";
import { useApp } from "../../../frame/AppContext";
import type { ScreenProps } from "../../../frame/navigation";
import { useLatestOnly } from "../../../frame/useLatestOnly";
import { errorText } from "../../../lib/errors";
import { showAlert } from "../../../platform/alert";
import {
  SV_SPACE,
  SVIconButton,
  SVPage,
  SVSpinner,
  type SVTab,
  SVTabs,
  SVTopBar,
  useSVTheme,
} from "../../../ui";
import { ReportTab } from "../report/ReportTab";
import { useFinanceReport } from "../report/useFinanceReport";
import { OperationsTab } from "./OperationsTab";
import { ReceiptModal } from "./ReceiptModal";
import { useOpenOperation } from "./useOpenOperation";
import { useOperationsFeed } from "./useOperationsFeed";
import { useOperationsList } from "./useOperationsList";

type LogTab = "operations" | "report";

/**
 * The keys must be those of LogTab, since the screen compares the selected one to choose its
 * content.
 */
const TABS: readonly SVTab<LogTab>[] = [
  { key: "operations", label: "العمليات", icon: "receipt-outline" },
  { key: "report", label: "التقارير", icon: "analytics-outline" },
];

/** The account's operations and its finance report. */
export default function TransactionsScreen({ navigation }: ScreenProps) {
  const { colors } = useSVTheme();
  const { userInfo } = useApp();
  const [tab, setTab] = useState<LogTab>("operations");
  const feed = useOperationsFeed(userInfo);
  const list = useOperationsList(feed);
  // One rereadKey serves the list and the sheet, so a check started in either shows in both.
  const { openOperation, setOpenOperation, reread, rereadKey } = useOpenOperation(feed);
  const finance = useFinanceReport(userInfo, feed.items);
  const startRefresh = useLatestOnly();
  // An agent who checks a payment also needs what the shop's other phone has just paid.
  const askServer = useEffectEvent(() => void feed.refresh().catch(() => undefined));
  // Runs once on mount. A failure stays silent here because the agent did not ask for this
  // refresh.
  useEffect(() => askServer(), []);

  function refresh(): void {
    // Taken before the request starts, so that a failure is reported only if this refresh still
    // counts when it ends.
    const isStillOpen = startRefresh();
    feed.refresh().catch((error: unknown) => {
      if (isStillOpen()) showAlert("تعذر التحديث", errorText(error, "تحقق من الاتصال وحاول مرة أخرى."));
    });
  }

  // The sheet sits outside the tabs, so it does not depend on which tab is drawn. While the log
  // loads, a spinner takes the place of the refresh button, which also prevents a second press
  // there.
  return (
    <SVPage safeBottom>
      <SVTopBar
        title="العمليات"
        onBack={navigation.goBack}
        right={
          feed.refreshing || feed.initialLoading ? (
            <SVSpinner label="جاري تحديث السجل" color={colors.primary} />
          ) : (
            <SVIconButton icon="refresh-outline" label="تحديث سجل العمليات" onPress={refresh} />
          )
        }
      />
      <SVTabs tabs={TABS} selected={tab} onSelect={setTab} style={styles.tabs} />
      {tab === "operations" ? (
        <OperationsTab
          feed={feed}
          list={list}
          onRefresh={refresh}
          onOpen={setOpenOperation}
          onReread={reread}
          rereadKey={rereadKey}
        />
      ) : (
        <ReportTab finance={finance} />
      )}
      <ReceiptModal
        operation={openOperation}
        userInfo={userInfo}
        onClose={() => setOpenOperation(null)}
        onReread={reread}
        rereadKey={rereadKey}
      />
    </SVPage>
  );
}

const styles = StyleSheet.create({ tabs: { marginHorizontal: SV_SPACE.page } });
