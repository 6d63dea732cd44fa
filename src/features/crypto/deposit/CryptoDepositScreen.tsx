import { shortTime } from "../../../lib/dates";
import { text } from "../../../lib/text";
import { SVButton, SVNotice } from "../../../ui";
import { CryptoAssetSelector } from "../currencies/CryptoAssetSelector";
import type { CryptoScreenProps } from "../flow/cryptoFlow";
import { AmountField } from "../parts/AmountField";
import { CryptoPage } from "../parts/CryptoPage";
import { LoadingLine } from "../parts/LoadingLine";
import { useDeposit } from "./useDeposit";

/** Brings dollars into the wallet: they are paid in a coin on a page in the browser. */
export function CryptoDepositScreen({ flow }: CryptoScreenProps) {
  const deposit = useDeposit(flow);
  const { data, services, selected, openedAt, isLoading, isBusy, error } = deposit;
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
          {isLoading ? (
            <LoadingLine text="جاري تحميل العملات والشبكات..." />
          ) : data ? (
            <CryptoAssetSelector
              services={services}
              selected={selected}
              onSelect={deposit.select}
              searchPlaceholder="ابحث عن عملة أو شبكة للإيداع"
              onFieldFocus={onFieldFocus}
              disabled={isBusy}
            />
          ) : null}
          <AmountField
            label="المبلغ بالدولار"
            unit="USD"
            value={deposit.amount}
            onChange={deposit.changeAmount}
            onFocus={onFieldFocus}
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
