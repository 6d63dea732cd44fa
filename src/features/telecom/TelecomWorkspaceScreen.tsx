/*
 * Keeps the phone input, selected tab, recharge amount, package search, line query result and
 * pending order as shared state, and passes them to the children that read or set them. The number
 * field stores the line query result. The query card shows that result as it is, while pricing,
 * the loan alert and the confirmation sheet use it only if it belongs to the number in the field.
 * Both tabs open an order by setting the modal configuration, which the confirmation sheet below
 * them reads.
 */
import { useDeferredValue, useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useApp } from "../../frame/AppContext";
import type { ScreenProps } from "../../frame/navigation";
import { dismissKeyboard } from "../../platform/keyboard";
import {
  row,
  SearchBox,
  SV_SPACE,
  SVIconButton,
  SVPage,
  SVSpinner,
  SVTabs,
  SVTopBar,
  useSVTheme,
} from "../../ui";
import { noteUserAction } from "../../ui/attention";
import { OpenCreditSaleNotice } from "../debts/openSales/OpenCreditSaleNotice";
import { IDLE_QUERY } from "./line/queryInfo";
import { TelecomQueryInfoCardV3 } from "./line/TelecomQueryInfoCardV3";
import { phoneDataOf } from "./numbers/phoneData";
import { PhoneInputBox } from "./numbers/PhoneInputBox";
import { usePhoneChange } from "./numbers/usePhoneChange";
import { usePhoneInput } from "./numbers/usePhoneInput";
import { CLOSED_MODAL, type ModalConfig } from "./orders/draft";
import { activeNorthRate } from "./orders/pricing";
import { ConfirmModalV3 } from "./orders/sheet/ConfirmModalV3";
import PackagesTabV3 from "./packages/PackagesTabV3";
import RechargeTabV3 from "./recharge/RechargeTabV3";
import { TELECOM_TABS, type TelecomTab } from "./tabs";
import { useTelecomPolicy } from "./useTelecomPolicy";
import { NorthSwitch } from "./workspace/NorthSwitch";
import { useExecutionLock } from "./workspace/useExecutionLock";
import { useLoanAlert } from "./workspace/useLoanAlert";
import { useNorthMode } from "./workspace/useNorthMode";
import { useRefresh } from "./workspace/useRefresh";
import { WorkspaceBody } from "./workspace/WorkspaceBody";

/** A customer's number, what the operator says about its line, and what the agent sells to it. */
export function TelecomWorkspaceScreen({ navigation }: ScreenProps) {
  const { userInfo } = useApp();
  const { colors } = useSVTheme();

  const [tab, setTab] = useState<TelecomTab>("packages");
  const phoneInput = usePhoneInput();
  const { phoneData } = phoneInput;
  const [amount, setAmount] = useState("");
  const [packageSearchQuery, setPackageSearchQuery] = useState("");
  // Starts idle and is replaced through the setter given to the number field. It can hold the
  // result for another number than the typed one, so compare its phone before using it for an
  // order.
  const [queryInfo, setQueryInfo] = useState(IDLE_QUERY);
  // Kept here because the tabs and the number field set it, while the sheet that reads it is
  // outside the scrolling body.
  const [modalConfig, setModalConfig] = useState<ModalConfig>(CLOSED_MODAL);

  // The amount and the search text are dropped only when the hook reports a next number. For other
  // changes of the phone, both stay as typed.
  usePhoneChange(phoneData.phone, (isNextNumber) => {
    if (!isNextNumber) return;
    setAmount("");
    setPackageSearchQuery("");
  });

  const telecomPolicy = useTelecomPolicy(userInfo?.region);
  // The two functions are taken out so that the rest, spread into the order props below, carries
  // only the remaining north mode values.
  const { endNorthMode, toggleNorthMode, ...north } = useNorthMode(telecomPolicy, phoneData);
  // The packages tab gets the toggle and its feedback, while the confirmation sheet gets the lock
  // state itself.
  const { executionLocked, executionLockFeedback, onToggleExecutionLock } = useExecutionLock();
  const { isRefreshing, refresh } = useRefresh();
  // The card also shows the line of a package shortcut, but orders are priced for the line in the field.
  const lineInfo = queryInfo.phone === phoneData.phone ? queryInfo : IDLE_QUERY;
  // Given the filtered result, so a query for another number reaches the alert as an idle one.
  useLoanAlert(phoneData, lineInfo);
  // The digits show at once; drawing the operator's packages takes longer.
  const drawnPhone = phoneDataOf(useDeferredValue(phoneData.phone));

  // An order that is still being prepared for the earlier input no longer opens.
  useEffect(noteUserAction, [phoneData.phone, amount, packageSearchQuery]);

  // Serves both the tab bar and the number field, so a tab change started by either one goes
  // through the same steps.
  function selectTab(selected: TelecomTab): void {
    // On a small phone, the keyboard covers the whole tab.
    dismissKeyboard();
    setTab(selected);
    // Choosing the packages tab again keeps the search text, and leaving it clears the text. The
    // recharge amount survives a tab change.
    if (selected !== "packages") setPackageSearchQuery("");
  }

  // The props that both tabs and the confirmation sheet share. The packages tab sets its own
  // phoneData after this spread, and that order matters because the later prop wins.
  const order = { phoneData, setModalConfig, telecomPolicy, ...north };
  // Built once and placed by whichever tab is open: beside the search box for packages, or inside
  // the recharge tab. It is null while north mode isn't enabled.
  const northSwitch = north.northEnabled ? (
    <NorthSwitch isOn={north.isNorthMode} onToggle={toggleNorthMode} />
  ) : null;
  // The packages tab gets the current number once the deferred one has a network. Until then it
  // gets the deferred number, so the render that first recognises a network doesn't wait for the
  // package list. When the network disappears, the current number is passed at once. The
  // confirmation sheet takes the current number from the shared props. It ends north mode through
  // both its success and its finish callback.
  return (
    <SVPage safeTop={false}>
      <SVTopBar
        title="الشحن والباقات"
        onBack={navigation.goBack}
        right={
          isRefreshing ? (
            <SVSpinner label="جاري التحديث" color={colors.primary} />
          ) : (
            <SVIconButton icon="refresh-outline" label="تحديث بيانات الاتصالات" onPress={refresh} />
          )
        }
      />
      <WorkspaceBody isRefreshing={isRefreshing} onRefresh={refresh}>
        {({ onFieldFocus, keepVisible }) => (
          <>
            <OpenCreditSaleNotice />
            <PhoneInputBox
              {...{ phoneInput, tab, queryInfo, setQueryInfo, setAmount, setModalConfig }}
              setTab={selectTab}
              telecomPolicy={telecomPolicy}
              northRate={activeNorthRate(north)}
            />
            <SVTabs tabs={TELECOM_TABS} selected={tab} onSelect={selectTab} />
            <TelecomQueryInfoCardV3 queryInfo={queryInfo} />
            {tab === "packages" ? (
              <>
                <View style={styles.tools}>
                  <View style={styles.search}>
                    <SearchBox
                      text={packageSearchQuery}
                      onChange={setPackageSearchQuery}
                      onFocus={onFieldFocus}
                      placeholder="ابحث في الباقات"
                    />
                  </View>
                  {northSwitch}
                </View>
                <PackagesTabV3
                  {...order}
                  phoneData={drawnPhone.network ? phoneData : drawnPhone}
                  queryInfo={lineInfo}
                  packageSearchQuery={packageSearchQuery}
                  onToggleExecutionLock={onToggleExecutionLock}
                  executionLockFeedback={executionLockFeedback}
                />
              </>
            ) : (
              <RechargeTabV3
                {...order}
                amount={amount}
                setAmount={setAmount}
                northSwitch={northSwitch}
                onFieldFocus={onFieldFocus}
                keepVisible={keepVisible}
              />
            )}
          </>
        )}
      </WorkspaceBody>
      <ConfirmModalV3
        {...order}
        modalConfig={modalConfig}
        accountType={lineInfo.accountType}
        onNorthOperationSuccess={endNorthMode}
        onNorthOperationFinish={endNorthMode}
        executionLocked={executionLocked}
      />
    </SVPage>
  );
}

const styles = StyleSheet.create({
  tools: { ...row, gap: SV_SPACE[2] },
  search: { flex: 1 },
});
