/*
 * Lays out an exchange in two steps: the user picks a direction and types an amount to ask for a
 * price, and then confirms it. The state lives in useExchange, and quote decides the step: while
 * it is null the price button is shown, and once it is set ExchangeReview takes that place. A
 * change of the amount or the direction clears the quote, which brings the form back to the first
 * step.
 */
import { StyleSheet } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { SV_SPACE, SVButton, type SVChoice, SVChoiceChips, SVNotice, SVSurface } from "../../../ui";
import type { CryptoScreenProps } from "../flow/cryptoFlow";
import { AmountField } from "../parts/AmountField";
import { CryptoPage } from "../parts/CryptoPage";
import type { FxDirection } from "../wallet/orders";
import { BothBalances } from "./BothBalances";
import { ExchangeReview } from "./ExchangeReview";
import { useExchange } from "./useExchange";

/** Each currency code is isolated, so that the arrow points from the first to the second in a right-to-left text. */
const DIRECTIONS: readonly SVChoice<FxDirection>[] = [
  { value: "usd_to_yer", label: `${bidiLtr("USD")} ← ${bidiLtr("YER")}` },
  { value: "yer_to_usd", label: `${bidiLtr("YER")} ← ${bidiLtr("USD")}` },
];

/** Exchanges money between the account's rials and its dollars. */
export function CryptoFxScreen({ flow }: CryptoScreenProps) {
  const exchange = useExchange(flow);
  // isLoading concerns the balances, isBusy a price request or an exchange. The price button waits
  // for the first; the chips and the field are locked during the second, so that the amount and
  // the direction cannot drift from the quote that is being fetched or executed.
  const { direction, quote, isBusy, isLoading, error } = exchange;
  // The unit beside the field follows the side that the user gives: with usd_to_yer a typed 100
  // means 100 dollars, with yer_to_usd it means 100 rials.
  return (
    <CryptoPage
      title="مصارفة الرصيد"
      onBack={flow.goBack}
      isRefreshing={exchange.isRefreshing}
      onRefresh={exchange.refresh}
      news={exchange.formError}
    >
      {(onFieldFocus) => (
        <>
          <BothBalances balances={exchange.data} isLoading={isLoading} />
          <SVSurface bordered style={styles.card}>
            <SVChoiceChips
              label="اتجاه المصارفة"
              layout="fill"
              choices={DIRECTIONS.map((choice) => ({ ...choice, disabled: isBusy }))}
              selected={direction}
              onSelect={exchange.changeDirection}
            />
            <AmountField
              label="المبلغ المراد تحويله"
              unit={direction === "usd_to_yer" ? "USD" : "ر.ي"}
              value={exchange.amount}
              onChange={exchange.changeAmount}
              onFocus={onFieldFocus}
              disabled={isBusy}
            />
            {quote ? (
              <ExchangeReview
                direction={direction}
                quote={quote}
                isBusy={isBusy}
                onConfirm={exchange.confirm}
              />
            ) : (
              <SVButton
                title="عرض السعر"
                icon="calculator-outline"
                loading={isBusy}
                disabled={isLoading}
                onPress={exchange.askPrice}
              />
            )}
          </SVSurface>
          {error ? <SVNotice tone="danger" text={error} /> : null}
          <SVNotice
            tone="warning"
            icon="time"
            text="سعر المصارفة صالح لفترة قصيرة ويُثبت عند تنفيذ العملية. إذا انتهت صلاحيته سيطلب التطبيق سعرًا جديدًا."
          />
        </>
      )}
    </CryptoPage>
  );
}

const styles = StyleSheet.create({ card: { gap: SV_SPACE[4], padding: SV_SPACE[4] } });
