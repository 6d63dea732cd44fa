/*
 * Lays out the send form and hands the user's actions to `useSend`, which holds the state. The
 * page has two steps: without `priced` it offers a button that asks for the cost, and with it the
 * review and its confirm button take that place. Editing a text or choosing a currency clears
 * `priced`, which brings the page back to the first step.
 */
import { SVButton, SVNotice, SVTextField } from "../../../ui";
import type { CryptoScreenProps } from "../flow/cryptoFlow";
import { CryptoPage } from "../parts/CryptoPage";
import { CurrencyAndAmount } from "../parts/CurrencyAndAmount";
import { dollarsText, UNKNOWN_FIGURE } from "../parts/figures";
import { SendReview } from "./SendReview";
import { useSend } from "./useSend";

/** Pays dollars out of the wallet to an outside address. */
export function CryptoSendScreen({ flow }: CryptoScreenProps) {
  const send = useSend();
  // `services` is an empty list until data arrives. The page therefore passes on `data &&
  // services`, which keeps "not loaded yet" apart from "none offered".
  const { data, services, selected, texts, priced, isLoading, isBusy, error } = send;
  // Remembered services can be on the screen before the balances are loaded. A placeholder stands
  // in until then, because a zero would read as an empty wallet.
  const available = data?.balances ? dollarsText(data.balances.usdAvailable) : UNKNOWN_FIGURE;
  // Shared by the address and memo fields. They are locked while a quote is fetched or a payment
  // runs, and autocorrection is off because one changed character means another destination.
  const field = { editable: !isBusy, autoCorrect: false } as const;
  return (
    <CryptoPage
      title="إرسال عملة رقمية"
      subtitle={`متاح: ${available}`}
      onBack={flow.goBack}
      isRefreshing={send.isRefreshing}
      onRefresh={send.refresh}
      news={send.formError}
    >
      {(onFieldFocus) => (
        <>
          <CurrencyAndAmount
            services={data && services}
            selected={selected}
            onSelect={send.select}
            searchPlaceholder="ابحث عن عملة أو شبكة للإرسال"
            isLoading={isLoading}
            loadingText="جاري تحميل الشبكات..."
            amount={texts.amount}
            onChangeAmount={(amount) => send.edit({ amount })}
            onFieldFocus={onFieldFocus}
            disabled={isBusy}
          />
          <SVTextField
            {...field}
            ltr
            label="عنوان المستلم"
            placeholder="عنوان المحفظة"
            value={texts.address}
            onChangeText={(address) => send.edit({ address })}
            onFocus={onFieldFocus}
            autoCapitalize="none"
          />
          <SVTextField
            {...field}
            ltr
            label="Memo / Tag (عند الحاجة)"
            placeholder="اختياري"
            value={texts.memo}
            onChangeText={(memo) => send.edit({ memo })}
            onFocus={onFieldFocus}
            autoCapitalize="none"
          />
          {priced ? (
            <SendReview
              quote={priced.quote}
              address={priced.address}
              memo={priced.memo}
              password={send.password}
              onChangePassword={send.setPassword}
              onFieldFocus={onFieldFocus}
              isBusy={isBusy}
              onConfirm={send.confirm}
            />
          ) : (
            <SVButton
              title="حساب التكلفة"
              icon="calculator-outline"
              loading={isBusy}
              disabled={isLoading || !selected}
              onPress={send.askCost}
            />
          )}
          {error ? <SVNotice tone="danger" text={error} /> : null}
          <SVNotice
            icon="shield-checkmark"
            text="إذا انقطع الاتصال بعد إرسال الطلب فلن تُكرر العملية تلقائيًا؛ يبقى المبلغ محجوزًا حتى تتأكد حالتها."
          />
        </>
      )}
    </CryptoPage>
  );
}
