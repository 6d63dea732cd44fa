/*
 * Puts the top-up screen together from the state and controller of `useMirvaloPayment`. Actions go
 * to the controller and their outcome comes back through `state`; only the typed amount and the
 * selected history row are kept here. The page shows one of three cards: the receipt for a payment
 * or a pending request, the support card for an account that isn't eligible, or else the amount
 * form. The receipt is tested first, so a payment stays visible even if the account can't start
 * another. The history and its detail sheet share `busy` and `error` with these cards.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { useNavigationBackLayer, type ScreenProps } from "../../../frame/navigation";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import { rialsText } from "../../../lib/money";
import { text } from "../../../lib/text";
import { dismissKeyboard } from "../../../platform/keyboard";
import { getAccountScope } from "../../../services/session/accountScope";
import { SV_SPACE, SVButton, SVKeyboardForm, SVLabelledValue, SVNotice, SVPage, SVTopBar } from "../../../ui";
import { mirvaloAccountEligible } from "./amount";
import { isCheckoutOutdated } from "./checkout";
import { FundingAmountForm } from "./FundingAmountForm";
import { FundingBySupport } from "./FundingBySupport";
import { FundingDetailSheet } from "./FundingDetailSheet";
import { FundingHistory } from "./FundingHistory";
import { FundingReceipt } from "./FundingReceipt";
import type { FundingState } from "./fundingState";
import { PaymentActions } from "./PaymentActions";
import type { FundingPayment } from "./serverRecords";
import { useMirvaloPayment } from "./useMirvaloPayment";

/** Tops up the wallet through the payment gateway. Drops typed texts when the account or its region changes. */
export function WalletFundingScreen({ navigation }: ScreenProps) {
  const { userInfo } = useApp();
  // React remounts the inner component when the key changes, which resets its local state and
  // starts the payment hook afresh.
  return <WalletFunding key={`${getAccountScope(userInfo)}:${userInfo?.region}`} navigation={navigation} />;
}

function WalletFunding({ navigation }: ScreenProps) {
  const { userInfo } = useApp();
  const { state, controller } = useMirvaloPayment(userInfo);
  const { phase, busy, error, catalog, payment, history } = state;
  const [amount, setAmount] = useState("");
  // Serves mainly to remember the `reference`: the row is looked up in the history on each render,
  // and this copy is used only when the history doesn't hold it. Null closes the sheet.
  const [selected, setSelected] = useState<FundingPayment | null>(null);
  const isEligible = mirvaloAccountEligible(userInfo);
  // True only for work on a pending payment, so being busy in another phase, such as loading,
  // doesn't count.
  useWorkUnderWay(busy && phase === "pending");
  // Needs an eligible account, a catalog that says it is available, and native support on this
  // phone. While the catalog is null, the result is false.
  const isUsable = isEligible && catalog?.available === true && state.nativeAvailable;
  // Requiring the ready phase also keeps a second payment from being started while one is pending.
  const canPay = isUsable && phase === "ready" && !busy;
  // The row as the history has it now, so that the result of a check shows at once.
  const detail = selected && (history.find(({ reference }) => reference === selected.reference) ?? selected);

  // With the sheet open, going back clears the selection. The last argument is false when there is
  // no detail to close.
  useNavigationBackLayer(
    navigation,
    () => {
      setSelected(null);
      return true;
    },
    detail !== null,
  );

  function pay() {
    dismissKeyboard();
    // Sends the amount as text. The promise is not awaited, as progress and errors are read from
    // `state`.
    void controller?.create(amount);
  }

  function startNewPayment() {
    // This component stays mounted while the receipt replaces the form, so the amount of the last
    // payment would otherwise be there again when the form returns.
    setAmount("");
    void controller?.newPayment();
  }

  return (
    <SVPage safeBottom>
      <SVTopBar title="اشحن رصيدك" onBack={navigation.goBack} />
      <SVKeyboardForm contentContainerStyle={styles.content}>
        {(onFieldFocus) => (
          <>
            <SVLabelledValue
              label="رصيدك المتاح"
              labelColor="textSecondary"
              value={rialsText(userInfo?.balance, 3)}
              inRow
              type="title"
            />
            {payment || phase === "pending" ? (
              <FundingReceipt
                payment={payment}
                requestedAmount={state.requestedAmount}
                // While its page can still be paid, nothing may have been paid yet.
                confirming={state.confirmationDelayMs !== null && !state.canResume}
                startedElsewhere={state.startedElsewhere}
              >
                <PaymentActions
                  state={state}
                  controller={controller}
                  usable={isUsable}
                  onNewPayment={startNewPayment}
                />
              </FundingReceipt>
            ) : !isEligible ? (
              <FundingBySupport accountId={text(userInfo?.id || userInfo?.unique_id)} />
            ) : (
              <FundingAmountForm
                amount={amount}
                onChangeAmount={setAmount}
                onFieldFocus={onFieldFocus}
                catalog={catalog}
                busy={busy}
                canPay={canPay}
                onPay={pay}
                availability={availabilityText(state, isUsable)}
              />
            )}
            {phase === "blocked" && isEligible ? (
              <SVButton
                compact
                variant="ghost"
                title="إعادة المحاولة"
                loading={busy}
                onPress={() => controller?.load()}
              />
            ) : null}
            {error ? (
              <View role="alert">
                <SVNotice tone="danger" text={error} />
              </View>
            ) : null}
            {catalog?.trackingAvailable || history.length > 0 ? (
              <FundingHistory
                rows={history}
                isLoaded={state.isHistoryLoaded}
                busy={busy}
                hasMore={state.nextBefore !== null}
                onMore={() => controller?.more()}
                onRefresh={() => controller?.refresh()}
                onSelect={(row) => {
                  dismissKeyboard();
                  setSelected(row);
                }}
              />
            ) : null}
          </>
        )}
      </SVKeyboardForm>
      {detail ? (
        <FundingDetailSheet
          payment={detail}
          busy={busy}
          error={error}
          onVerify={(requestId) => controller?.verifyHistory(requestId)}
          onClose={() => setSelected(null)}
        />
      ) : null}
    </SVPage>
  );
}

function availabilityText({ phase, catalog }: FundingState, isUsable: boolean): string {
  // Comes first, since a catalog still on its way would otherwise be reported as unavailable.
  if (phase === "loading") return "جارٍ التحقق من توفر الدفع";
  if (isUsable) return "";
  if (catalog?.reason === "north_only") return "الشحن متاح للحسابات الشمالية فقط.";
  // Reached when the catalog is missing or unavailable, or when the account or phone can't use it.
  // Updating the app is suggested only if the catalog is available and `isCheckoutOutdated`
  // agrees, as an update would not help otherwise.
  return catalog?.available && isCheckoutOutdated() ? "حدّث التطبيق لتشغيل الدفع." : "الشحن غير متاح حاليًا.";
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[3] },
});
