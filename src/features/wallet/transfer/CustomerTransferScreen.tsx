/*
 * Draws the screen for transferring balance, one step at a time. The controller from
 * `useCustomerTransfer` owns the phase, the preview and the receipt, and the phase decides which
 * step is drawn. The screen itself keeps only the typed texts and passes the steps' button presses
 * on to the controller. The controller can be absent, so each call to it is optional.
 */
import { useRef, useState } from "react";
import { StyleSheet, View, type ScrollView } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { useNavigationBackLayer, type ScreenProps } from "../../../frame/navigation";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import { dismissKeyboard } from "../../../platform/keyboard";
import { getAccountScope } from "../../../services/session/accountScope";
import {
  SV_SPACE,
  SVButton,
  SVKeyboardForm,
  SVNotice,
  SVPage,
  SVSurface,
  SVTopBar,
  useScrollToEnd,
} from "../../../ui";
import { AvailableBalance } from "./AvailableBalance";
import { TransferForm, type TransferTexts } from "./TransferForm";
import { TransferPending } from "./TransferPending";
import { TransferReceipt } from "./TransferReceipt";
import { TransferReview } from "./TransferReview";
import { useCustomerTransfer } from "./useCustomerTransfer";

const NO_TEXTS: TransferTexts = { recipient: "", amount: "" };

/** Transfers balance to another account. The typed texts are dropped when another account signs in. */
export default function CustomerTransferScreen({ navigation }: ScreenProps) {
  const { userInfo } = useApp();
  // Another account scope gives another key, so React mounts the inner component anew, and its
  // state starts from the beginning.
  return <CustomerTransfer key={getAccountScope(userInfo)} navigation={navigation} />;
}

function CustomerTransfer({ navigation }: ScreenProps) {
  const { userInfo } = useApp();
  const transfer = useCustomerTransfer(userInfo);
  const { controller, phase, busy, error, isUnreadable, preview, receipt } = transfer;
  // Kept here and not in the form, because the form is unmounted during the review. Going back to
  // edit then finds the texts as they were.
  const [texts, setTexts] = useState(NO_TEXTS);
  // Counts as work under way only while a request runs in the pending phase. Preparing a preview
  // doesn't count, nor does a pending transfer that isn't being checked.
  useWorkUnderWay(busy && phase === "pending");
  const form = useRef<ScrollView>(null);
  // The error is the last item of the card, so it could otherwise appear below the visible part.
  useScrollToEnd(form, error);

  // Active only during the review, where going back means returning to the form instead of leaving
  // the screen.
  useNavigationBackLayer(
    navigation,
    () => {
      // While a request runs, the preview must stay, so `edit` isn't called.
      if (busy) return false;
      controller?.edit();
      return true;
    },
    phase === "preview",
  );

  // Passes the texts on unparsed. The result comes back as a new phase or an error, not as a
  // return value.
  function review() {
    dismissKeyboard();
    void controller?.preview(texts.recipient, texts.amount);
  }

  // `edit` alone would bring back the form with the last recipient and amount, as it does from the
  // review. After a completed transfer the texts are cleared first, so that it isn't repeated by
  // mistake.
  function startNewTransfer() {
    setTexts(NO_TEXTS);
    controller?.edit();
  }

  // The phases exclude one another, but the error is drawn below whichever step is shown. It is a
  // warning while a transfer is pending and a danger notice otherwise. Starting over is offered
  // only when the phase is blocked and `isUnreadable` is set; a plain blocked phase offers just
  // another check.
  return (
    <SVPage safeBottom>
      <SVTopBar title="تحويل رصيد" onBack={navigation.goBack} />
      <SVKeyboardForm scrollRef={form} contentContainerStyle={styles.content}>
        {(onFieldFocus) => (
          <>
            <AvailableBalance balance={userInfo?.balance} />
            <SVSurface bordered style={styles.card}>
              {phase === "loading" ? <SVButton title="جارٍ التحقق" loading /> : null}
              {phase === "form" ? (
                <TransferForm
                  texts={texts}
                  onChange={(change) => setTexts((current) => ({ ...current, ...change }))}
                  onFieldFocus={onFieldFocus}
                  busy={busy}
                  onReview={review}
                />
              ) : null}
              {phase === "preview" && preview ? (
                <TransferReview
                  preview={preview}
                  recipientText={texts.recipient}
                  busy={busy}
                  onConfirm={() => controller?.confirm()}
                  onEdit={() => controller?.edit()}
                />
              ) : null}
              {phase === "pending" ? (
                <TransferPending
                  transfer={transfer.awaited}
                  busy={busy}
                  onCheck={() => controller?.check()}
                />
              ) : null}
              {phase === "completed" && receipt ? (
                <TransferReceipt
                  receipt={receipt}
                  onNewTransfer={startNewTransfer}
                  onOpenLog={() => navigation.navigate("سجل العمليات")}
                />
              ) : null}
              {phase === "blocked" ? (
                <SVButton title="إعادة التحقق" loading={busy} onPress={() => controller?.load()} />
              ) : null}
              {phase === "blocked" && isUnreadable ? (
                <SVButton
                  title="بدء تحويل جديد"
                  variant="secondary"
                  disabled={busy}
                  onPress={() => controller?.startOver()}
                />
              ) : null}
              {error ? (
                <View role="alert">
                  <SVNotice tone={phase === "pending" ? "warning" : "danger"} text={error} />
                </View>
              ) : null}
            </SVSurface>
          </>
        )}
      </SVKeyboardForm>
    </SVPage>
  );
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[3] },
  card: { gap: SV_SPACE[4], padding: SV_SPACE[4] },
});
