/*
 * Renders the deposit form and keeps no state of its own: useDeposit holds the chosen service, the
 * amount, the request and the errors. A choice or a typed amount goes up to the hook and comes
 * back as props, and the pay button starts the request that ends with the payment page in the
 * browser. Changing the service or the amount also drops the current request, so the notice about
 * an open page goes away with it.
 */
import { shortTime } from "../../../lib/dates";
import { text } from "../../../lib/text";
import { SVButton, SVNotice } from "../../../ui";
import type { CryptoScreenProps } from "../flow/cryptoFlow";
import { CryptoPage } from "../parts/CryptoPage";
import { CurrencyAndAmount } from "../parts/CurrencyAndAmount";
import { LoadingLine } from "../parts/LoadingLine";
import { useDeposit } from "./useDeposit";

/** Brings dollars into the wallet: they are paid in a coin on a page in the browser. */
export function CryptoDepositScreen({ flow }: CryptoScreenProps) {
  const deposit = useDeposit(flow);
  // services is an empty array until a list is there, so data is needed as well: data && services
  // passes null while nothing is loaded, which keeps that state apart from a loaded but empty
  // list.
  const { data, services, selected, openedAt, isLoading, isBusy, error } = deposit;
  // Once openedAt is set there are two ways to pay: the main button sends the same request again,
  // while the button in the notice forgets it first. Both are hidden while isBusy.
  return (
    <CryptoPage
      title="إيداع دولار"
      onBack={flow.goBack}
      isRefreshing={deposit.isRefreshing}
      onRefresh={deposit.refresh}
      news={deposit.formError || text(openedAt)}
    >
      {(onFieldFocus) => (
        <>
          <CurrencyAndAmount
            services={data && services}
            selected={selected}
            onSelect={deposit.select}
            searchPlaceholder="ابحث عن عملة أو شبكة للإيداع"
            isLoading={isLoading}
            loadingText="جاري تحميل العملات والشبكات..."
            amount={deposit.amount}
            onChangeAmount={deposit.changeAmount}
            onFieldFocus={onFieldFocus}
            disabled={isBusy}
          />
          <SVNotice
            icon="shield-checkmark"
            text="الرصيد لا يُضاف بناءً على المبلغ المطلوب فقط؛ يُضاف بعد وصول التأكيد النهائي وبحسب صافي قيمة التسوية الفعلية."
          />
          {openedAt && !isBusy ? (
            <SVNotice tone="warning" text={`صفحة الدفع مفتوحة منذ ${shortTime(openedAt)}، وهي لعميل واحد.`}>
              <SVButton compact variant="secondary" title="صفحة لعميل آخر" onPress={deposit.payOnNewPage} />
            </SVNotice>
          ) : null}
          {error ? <SVNotice tone="danger" text={error} /> : null}
          {isBusy ? (
            <LoadingLine text="جاري تجهيز صفحة الدفع..." />
          ) : (
            <SVButton
              title="فتح صفحة الدفع"
              icon="open-outline"
              disabled={isLoading || !selected}
              onPress={deposit.pay}
            />
          )}
        </>
      )}
    </CryptoPage>
  );
}
