/*
 * Takes an exchange from the typed amount to its result. askPrice checks the amount and keeps the
 * server's offer in quote; confirm hands that offer to useQuotePayment, whose callbacks update the
 * balances, show a refusal or move to another screen. A quote belongs to the amount and direction
 * it was fetched for, so changing either one clears it. Both steps go through the same runAlone
 * and share isBusy, and their errors go to the setError of useWalletLoad.
 */
import { useState } from "react";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { withUnit } from "../../../lib/money";
import { positiveNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { plainAmount, readAmount } from "../../../lib/typedAmount";
import { dismissKeyboard } from "../../../platform/keyboard";
import type { CryptoFlowNavigator } from "../flow/cryptoFlow";
import { dollarsText, walletNumber } from "../parts/figures";
import { useMovedMoney, useWalletLoad } from "../parts/useWalletLoad";
import { useQuotePayment } from "../payments/useQuotePayment";
import { cryptoErrorMessage } from "../wallet/errors";
import { createCryptoV2FxQuote, executeCryptoV2Fx, type FxDirection } from "../wallet/orders";
import { getCryptoV2Balances } from "../wallet/queries";
import type { CryptoFxQuote } from "../wallet/records";

/**
 * The raw figure, for the check in fetchPrice; receivedText formats the same field for display.
 */
const receivedAmount = (direction: FxDirection, { target_yer, target_usd }: CryptoFxQuote) =>
  direction === "usd_to_yer" ? target_yer : target_usd;

/** The amount that the user pays, for Arabic text. */
const givenText = (direction: FxDirection, amount: string) =>
  direction === "usd_to_yer"
    ? dollarsText(plainAmount(amount))
    : withUnit(walletNumber(plainAmount(amount), 3));

/** The amount that the user receives, for Arabic text. */
export const receivedText = (direction: FxDirection, quote: CryptoFxQuote) =>
  direction === "usd_to_yer" ? withUnit(walletNumber(quote.target_yer, 3)) : dollarsText(quote.target_usd);

/** Exchanges dollars and rials: shows the price, and exchanges once the user has confirmed it. */
export function useExchange(flow: CryptoFlowNavigator) {
  const balances = useWalletLoad(getCryptoV2Balances, "تعذر تحديث الرصيد.");
  const { setError } = balances;
  useMovedMoney(balances.update);
  const [direction, setDirection] = useState<FxDirection>("usd_to_yer");
  const [amount, setAmount] = useState("");
  const [quote, setQuote] = useState<CryptoFxQuote | null>(null);
  const [isBusy, runAlone] = useOneAtATime();
  const captureScreen = useOwnerCapture();
  const payQuote = useQuotePayment();

  // Throws on a failed request or an unusable offer, and askPrice turns either into a message.
  async function fetchPrice(): Promise<void> {
    // Taken before the request, so that an offer which arrives after the user has left is dropped
    // instead of stored.
    const isStillHere = captureScreen();
    const offer = await createCryptoV2FxQuote({ direction, amount: plainAmount(amount) });
    if (!isStillHere()) return;
    // Only the side that the user receives is checked: for usd_to_yer that is target_yer, and
    // target_usd plays no part.
    const isPriced =
      positiveNumber(offer.rate_yer_per_usd) && positiveNumber(receivedAmount(direction, offer));
    // execute sends the token on, so an offer without one is refused here, like one without a rate
    // or an amount.
    if (!text(offer.token) || !isPriced) throw new Error("fx_quote_without_price");
    setQuote(offer);
  }

  // confirmed is the quote as it stood when the button was pressed. The paid amount in the summary
  // comes from the form instead, and the two match because every edit clears the quote.
  async function execute(confirmed: CryptoFxQuote): Promise<void> {
    await payQuote({
      kind: "fx",
      summary: { what: `مصارفة ${givenText(direction, amount)}`, price: receivedText(direction, confirmed) },
      quoteToken: text(confirmed.token),
      execute: executeCryptoV2Fx,
      done: { title: "تمت المصارفة", message: "تم تحديث رصيدك بنجاح.", button: "حسنًا" },
      open: {
        title: "العملية قيد التحقق",
        message:
          "لم تصل نتيجة نهائية بعد. راجع رصيدك وسجل العمليات قبل إجراء مصارفة مماثلة؛ ولن تُعاد العملية تلقائيًا.",
        button: "متابعة",
      },
      refusalTitle: "لم تتم المصارفة",
      refusalText: (error) => cryptoErrorMessage(error, "تعذر تنفيذ المصارفة."),
      // When isPriceOver is true, dropping the quote brings back the price button. After other
      // refusals the quote stays and can be confirmed again.
      showRefusal: (reason, isPriceOver) => {
        setError(reason);
        if (isPriceOver) setQuote(null);
      },
      // Balances that come with the result replace the shown ones without another load; a result
      // without them leaves the old figures in place.
      onDone: (result) => {
        if (result.balances) balances.replace(result.balances);
      },
      afterDone: () => flow.resetTo("home"),
      // Puts home beneath the operations list, so that going back leads to the wallet's home and
      // not to this form.
      afterOpen: () => flow.resetTo("operations"),
    });
  }

  function edit(entered: string): void {
    setAmount(entered);
    setQuote(null);
    setError("");
  }

  return {
    ...balances,
    direction,
    amount,
    quote,
    isBusy,
    changeAmount: edit,
    changeDirection(chosen: FxDirection): void {
      setDirection(chosen);
      // Empties the amount too, since a figure typed as dollars would otherwise be taken as rials.
      edit("");
    },
    askPrice(): void {
      if (!readAmount(amount)) return setError("أدخل مبلغًا صحيحًا.");
      dismissKeyboard();
      void runAlone(async () => {
        setError("");
        setQuote(null);
        await fetchPrice().catch((error: unknown) =>
          setError(cryptoErrorMessage(error, "تعذر جلب سعر المصارفة.")),
        );
      });
    },
    confirm(): void {
      if (!quote) return;
      void runAlone(async () => {
        setError("");
        await execute(quote);
      });
    },
  };
}
