import { useState } from "react";
import { ActivityIndicator } from "react-native";
import { useApp } from "../../../frame/AppContext";
import type { ScreenProps } from "../../../frame/navigation";
import { SVIconButton } from "../../../ui/SVIconButton";
import { SVPage } from "../../../ui/SVPage";
import { SVTopBar } from "../../../ui/SVTopBar";
import { getSVTheme } from "../../../ui/theme";
import { LogTabs, type LogTab } from "./LogTabs";
import { OperationsTab } from "./OperationsTab";
import { ReceiptModal } from "./ReceiptModal";
import { ReportTab } from "./ReportTab";
import { useFinanceReport } from "./useFinanceReport";
import { useOpenOperation } from "./useOpenOperation";
import { useOperationsFeed } from "./useOperationsFeed";
import { useOperationsList } from "./useOperationsList";

/** The account's operations and its finance report. */
export function TransactionsScreen({ navigation }: Pick<ScreenProps, "navigation">) {
  const { isDarkMode, userInfo } = useApp();
  const [tab, setTab] = useState<LogTab>("operations");
  const feed = useOperationsFeed(userInfo);
  const list = useOperationsList(feed);
  const { openOperation, setOpenOperation, reread, rereadKey } = useOpenOperation(feed.refreshItem);
  const finance = useFinanceReport(userInfo);

  return (
    <SVPage isDarkMode={isDarkMode} safeBottom>
      <SVTopBar
        isDarkMode={isDarkMode}
        title="العمليات"
        onBack={navigation.goBack}
        right={
          feed.refreshing ? (
            <ActivityIndicator color={getSVTheme(isDarkMode).colors.primary} />
          ) : (
            <SVIconButton
              isDarkMode={isDarkMode}
              icon="refresh-outline"
              label="تحديث سجل العمليات"
              onPress={() => feed.refresh().catch(() => undefined)}
            />
          )
        }
      />
      <LogTabs isDarkMode={isDarkMode} tab={tab} onSelect={setTab} />
      {tab === "operations" ? (
        <OperationsTab
          isDarkMode={isDarkMode}
          feed={feed}
          list={list}
          onOpen={setOpenOperation}
          onReread={reread}
          rereadKey={rereadKey}
        />
      ) : (
        <ReportTab isDarkMode={isDarkMode} finance={finance} />
      )}
      <ReceiptModal
        isDarkMode={isDarkMode}
        operation={openOperation}
        userInfo={userInfo}
        onClose={() => setOpenOperation(null)}
        onReread={reread}
        rereadKey={rereadKey}
      />
    </SVPage>
  );
}
