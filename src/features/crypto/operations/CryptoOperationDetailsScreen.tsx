/*
 * Loads one operation by the id in the route's params and shows its status, its facts and, for a
 * deposit that can still be paid, a button to the payment page. `useWalletLoad` holds the data and
 * the errors of both loading and paying, so one notice serves for both, and pressing it loads
 * again.
 */
import { text } from "../../../lib/text";
import { SVButton, SVNotice, SVPressable } from "../../../ui";
import type { CryptoScreenProps } from "../flow/cryptoFlow";
import { CryptoPage } from "../parts/CryptoPage";
import { LoadingLine } from "../parts/LoadingLine";
import { openCheckout } from "../parts/openCheckout";
import { useWalletLoad } from "../parts/useWalletLoad";
import { getCryptoV2Operation } from "../wallet/queries";
import { cryptoErrorMessage } from "../wallet/errors";
import { isFinalStatus } from "../wallet/statuses";
import { OperationFacts } from "./OperationFacts";
import { OperationStatus } from "./OperationStatus";
import { isDeposit } from "./operationTexts";

/** One deposit or send in full. */
export function CryptoOperationDetailsScreen({ flow, params }: CryptoScreenProps) {
  // A failed reload leaves `data` as it was, so the error can stand above an operation that is
  // already shown.
  const {
    data: operation,
    error,
    isLoading,
    isRefreshing,
    refresh,
    setError,
  } = useWalletLoad(
    ({ force }) => getCryptoV2Operation(params.operationId, { force }),
    "تعذر تحميل تفاصيل العملية.",
  );
  const checkoutUrl = text(operation?.checkout_url);
  // Only a deposit whose status isn't final can be paid. The button also needs a `checkoutUrl`, so
  // it is missing when the operation has none.
  const isPayable = operation !== null && isDeposit(operation) && !isFinalStatus(operation.status);

  // `openCheckout` rejects if the page can't be opened. `setError` stores that as the form error,
  // which stays through the reload on returning to the app and goes when a refresh started by the
  // user succeeds.
  const pay = () =>
    openCheckout(checkoutUrl).catch((failure: unknown) => setError(cryptoErrorMessage(failure)));

  return (
    <CryptoPage title="تفاصيل العملية" onBack={flow.goBack} isRefreshing={isRefreshing} onRefresh={refresh}>
      {() => (
        <>
          {isLoading ? <LoadingLine text="جاري التحميل..." /> : null}
          {error ? (
            <SVPressable onPress={refresh}>
              <SVNotice tone="danger" text={error} />
            </SVPressable>
          ) : null}
          {operation ? (
            <>
              <OperationStatus operation={operation} />
              <OperationFacts operation={operation} />
            </>
          ) : null}
          {text(operation?.failure_code) ? (
            <SVNotice
              tone="warning"
              text="العملية قيد المتابعة. عند انقطاع الاتصال لا يُعاد الخصم أو الإرسال تلقائيًا حتى تتضح النتيجة."
            />
          ) : null}
          {isPayable && checkoutUrl ? (
            <SVButton title="فتح صفحة الدفع" icon="open-outline" onPress={pay} />
          ) : null}
        </>
      )}
    </CryptoPage>
  );
}
