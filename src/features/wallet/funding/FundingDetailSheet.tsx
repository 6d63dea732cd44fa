/*
 * Shows a payment's receipt in a modal, with a check button for as long as the payment isn't
 * final. It holds no state: the check runs in the parent, and its result comes back through
 * `payment`, `busy` and `error`.
 */
import { ScrollView, StyleSheet } from "react-native";
import { SV_SPACE, SVButton, SVNotice, SVSafeModal } from "../../../ui";
import { FundingReceipt } from "./FundingReceipt";
import { isPaymentFinal } from "./paymentRules";
import type { FundingPayment } from "./serverRecords";

interface FundingDetailSheetProps {
  payment: FundingPayment;
  busy: boolean;
  error: string;
  /**
   * Takes the payment's `requestId`, not the `reference` by which the history tells its rows
   * apart.
   */
  onVerify: (requestId: string) => void;
  onClose: () => void;
}

/** One payment of the history. */
export function FundingDetailSheet({ payment, busy, error, onVerify, onClose }: FundingDetailSheetProps) {
  // `visible` is fixed, so the parent opens and closes the sheet by mounting and unmounting it.
  return (
    <SVSafeModal
      label="تفاصيل الدفع"
      visible
      keyboardAware={false}
      onRequestClose={onClose}
      testID="funding-detail"
    >
      <ScrollView contentContainerStyle={styles.content}>
        <FundingReceipt payment={payment}>
          {isPaymentFinal(payment) ? null : (
            <SVButton
              title="تحقق من الدفع"
              icon="refresh"
              loading={busy}
              onPress={() => onVerify(payment.requestId ?? "")}
            />
          )}
          {error ? <SVNotice tone="danger" text={error} /> : null}
          <SVButton title="إغلاق" variant="secondary" onPress={onClose} />
        </FundingReceipt>
      </ScrollView>
    </SVSafeModal>
  );
}

const styles = StyleSheet.create({ content: { padding: SV_SPACE.page } });
