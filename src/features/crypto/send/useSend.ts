/*
 * Holds the state of the send form and takes it from typed texts to a paid order. `askCost` checks
 * the texts and fetches a quote, which is kept in `priced` with the address and memo it was made
 * for; `confirm` then pays for exactly that set through `useQuotePayment`. `select` and `edit`
 * clear `priced`, because a price holds just for the input it was calculated from. Both server
 * steps go through the same `runAlone`, whose busy flag locks the form.
 */
import { useState } from "react";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { positiveNumber } from "../../../lib/numbers";
import { text, toLatinDigits, visibleText, withoutSpaces } from "../../../lib/text";
import { plainAmount, readAmount } from "../../../lib/typedAmount";
import { dismissKeyboard } from "../../../platform/keyboard";
import { peekCryptoServices, rememberCryptoServices } from "../currencies/rememberedServices";
import { useServiceChoice } from "../currencies/useServiceChoice";
import { shownCryptoFlow } from "../flow/cryptoFlow";
import { coinText, dollarsText } from "../parts/figures";
import { useMovedMoney, useWalletLoad } from "../parts/useWalletLoad";
import { useQuotePayment } from "../payments/useQuotePayment";
import { createCryptoV2SendQuote, executeCryptoV2Send } from "../wallet/orders";
import { getCryptoV2Balances, getCryptoV2Services } from "../wallet/queries";
import { sendCryptoErrorMessage } from "../wallet/errors";
import type { CryptoBalances, CryptoSendQuote, CryptoService } from "../wallet/records";

interface SendTexts {
  amount: string;
  address: string;
  memo: string;
}

interface SendData {
  /**
   * Null while just the remembered services are known.
   */
  balances: CryptoBalances | null;
  services: readonly CryptoService[];
}

const openOperations = () => shownCryptoFlow()?.resetTo("operations");

/** The price with the address and tag that it was calculated for. */
interface PricedSend {
  quote: CryptoSendQuote;
  address: string;
  memo: string;
}

/**
 * Both requests start together, and if one fails the whole load fails, so no half-filled data is
 * returned.
 */
async function loadSend({ force }: { force: boolean }): Promise<SendData> {
  const [balances, services] = await Promise.all([
    getCryptoV2Balances({ force }),
    getCryptoV2Services("send", { force }),
  ]);
  return { balances, services: rememberCryptoServices("send", services) };
}

/** Sends dollars to an outside address: shows the cost, and sends once the user has confirmed it with the password. */
export function useSend() {
  const remembered = peekCryptoServices("send");
  // Remembered services let the user fill in the form before the balances arrive. If there are
  // none, null is passed, so that an empty list isn't taken for loaded data.
  const wallet = useWalletLoad(
    loadSend,
    "تعذر تحميل شبكات الإرسال.",
    remembered.length ? { balances: null, services: remembered } : null,
  );
  const { setError } = wallet;
  useMovedMoney(wallet.update);
  const services = wallet.data?.services ?? [];
  const [selected, select] = useServiceChoice(services);
  const [texts, setTexts] = useState<SendTexts>({ amount: "", address: "", memo: "" });
  const [password, setPassword] = useState("");
  const [priced, setPriced] = useState<PricedSend | null>(null);
  const [isBusy, runAlone] = useOneAtATime();
  const captureScreen = useOwnerCapture();
  const payQuote = useQuotePayment();

  async function fetchCost({ currency, network }: CryptoService): Promise<void> {
    const isStillHere = captureScreen();
    const amountUsd = plainAmount(texts.amount);
    // The cleaned address is what gets priced, reviewed and named in the order: "0x ١٢ab" becomes
    // "0x12ab".
    const address = withoutSpaces(toLatinDigits(texts.address));
    const memo = toLatinDigits(visibleText(texts.memo));
    const quote = await createCryptoV2SendQuote({ amountUsd, currency, network, address, memo });
    // A price that arrives after the user has left is dropped without an error.
    if (!isStillHere()) return;
    const isPriced = positiveNumber(quote.amount_usd) && positiveNumber(quote.total_debit_usd);
    // A quote without a token can't be executed. This message is no known error code, so `askCost`
    // shows its fallback text.
    if (!text(quote.token) || !isPriced) throw new Error("send_quote_without_price");
    setPriced({ quote, address, memo });
  }

  async function execute({ quote, address, memo }: PricedSend): Promise<void> {
    await payQuote({
      kind: "send",
      summary: {
        what: `إرسال ${dollarsText(quote.amount_usd)} عبر ${coinText(quote)}`,
        // At an exchange all customers have the same address, and only the tag differs.
        forWhom: memo ? `${address} / ${memo}` : address,
        price: dollarsText(quote.total_debit_usd),
      },
      quoteToken: text(quote.token),
      // `sent` carries the quote token and request id picked by `payOnce`, which for a resumed
      // order can differ from those of `quote`.
      execute: (sent) => executeCryptoV2Send({ ...sent, currentPassword: password }),
      done: {
        title: "تم إرسال الطلب",
        message: "يمكنك متابعة حالته من سجل العمليات.",
        button: "متابعة",
      },
      open: {
        title: "العملية قيد التحقق",
        message:
          "لم تصل نتيجة نهائية بعد. سيبقى المبلغ محجوزًا حتى تتأكد حالة العملية، ولن يعاد الإرسال تلقائيًا.",
        button: "متابعة",
      },
      refusalTitle: "لم يتم الإرسال",
      refusalText: (error) => sendCryptoErrorMessage(error, "تعذر تنفيذ الإرسال."),
      // Dropping the price brings back the cost button. After other refusals, such as a wrong
      // password, it stays, so the user can correct the input and confirm again.
      showRefusal: (reason, isPriceOver) => {
        setError(reason);
        if (isPriceOver) setPriced(null);
      },
      // The operations list can be opened from anywhere in the crypto flow, so the user needn't
      // still be on the send screen.
      canLeadOn: () => shownCryptoFlow() !== null,
      afterDone: openOperations,
      afterOpen: openOperations,
    });
  }

  return {
    ...wallet,
    services,
    selected,
    texts,
    password,
    priced,
    isBusy,
    setPassword,
    select(service: CryptoService): void {
      // This calls the setter from `useServiceChoice`, not the method itself, because a method's
      // name isn't in scope inside its body.
      select(service);
      setPriced(null);
      setError("");
    },
    edit(change: Partial<SendTexts>): void {
      setTexts((current) => ({ ...current, ...change }));
      setPriced(null);
    },
    askCost(): void {
      // The checks stop at the first problem, before any request is made.
      if (!selected) return setError("اختر عملة وشبكة.");
      if (!readAmount(texts.amount)) return setError("أدخل مبلغًا صحيحًا بالدولار.");
      if (!withoutSpaces(texts.address)) return setError("أدخل عنوان المستلم.");
      dismissKeyboard();
      void runAlone(async () => {
        setError("");
        // Cleared before the request, so a failed one leaves no old price to confirm.
        setPriced(null);
        await fetchCost(selected).catch((error: unknown) =>
          setError(sendCryptoErrorMessage(error, "تعذر إعداد عرض الإرسال.")),
        );
      });
    },
    confirm(): void {
      if (!priced) return;
      if (!password) return setError("أدخل كلمة المرور الحالية لتأكيد الإرسال.");
      dismissKeyboard();
      void runAlone(async () => {
        setError("");
        // Pays for the `priced` of the render in which the button was pressed, which is the one
        // the user has reviewed.
        await execute(priced);
      });
    },
  };
}
