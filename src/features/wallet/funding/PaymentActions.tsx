/*
 * Chooses the buttons under the payment's receipt from the phase and from what the state says can
 * still be done. Presses go to the controller, except for a new payment, which goes through the
 * parent because the typed amount must be cleared as well. While `busy`, the check button shows
 * that it is loading and the others are disabled.
 */
import { SVButton } from "../../../ui";
import type { FundingState } from "./fundingState";
import type { PaymentController } from "./paymentController";
import { isPaymentFinal } from "./paymentRules";

interface PaymentActionsProps {
  state: FundingState;
  /**
   * While null, the buttons that call it do nothing.
   */
  controller: PaymentController | null;
  /** Top-ups can be made now, on this phone and by this account. */
  usable: boolean;
  onNewPayment: () => void;
}

/** What can be done about the payment on the main card. */
export function PaymentActions({ state, controller, usable, onNewPayment }: PaymentActionsProps) {
  // A final payment offers a new top-up even when `usable` is false, whereas a pending one needs
  // both `usable` and a payment record.
  const { phase, busy, payment, canResume, canRecoverRequest } = state;
  const isPending = phase === "pending";
  return (
    <>
      {isPending ? (
        <SVButton title="تحديث الحالة" icon="refresh" loading={busy} onPress={() => controller?.verify()} />
      ) : null}
      {isPending && usable && canResume ? (
        <SVButton
          title="متابعة الدفع"
          variant="secondary"
          mustHaveSeen
          disabled={busy}
          onPress={() => controller?.resume()}
        />
      ) : null}
      {isPending && usable && canRecoverRequest ? (
        <SVButton
          title="استعادة الطلب"
          variant="ghost"
          mustHaveSeen
          disabled={busy}
          onPress={() => controller?.recoverRequest()}
        />
      ) : null}
      {isPaymentFinal(payment) || (usable && isPending && payment) ? (
        <SVButton
          title="شحن جديد"
          variant={isPending ? "ghost" : "primary"}
          mustHaveSeen={payment?.state}
          disabled={busy}
          onPress={onNewPayment}
        />
      ) : null}
    </>
  );
}
