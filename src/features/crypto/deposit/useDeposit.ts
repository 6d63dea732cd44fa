import { useRef, useState } from "react";
import { askInAlert } from "../../../frame/askInAlert";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import { text } from "../../../lib/text";
import { plainAmount, readAmount } from "../../../lib/typedAmount";
import { asRecord } from "../../../lib/values";
import { untilForeground } from "../../../platform/appState";
import { dismissKeyboard } from "../../../platform/keyboard";
import { correctedNow } from "../../../services/serverClock";
import { peekCryptoServices, rememberCryptoServices } from "../currencies/rememberedServices";
import { useServiceChoice } from "../currencies/useServiceChoice";
import type { CryptoFlowNavigator } from "../flow/cryptoFlow";
import { openCheckout } from "../parts/openCheckout";
import { useWalletLoad } from "../parts/useWalletLoad";
import { cryptoErrorMessage, DEPOSIT_REQUEST_CLOSED } from "../wallet/errors";
import { createCryptoV2Deposit, createCryptoV2RequestId } from "../wallet/orders";
import { getCryptoV2Services } from "../wallet/queries";
import type { CryptoService } from "../wallet/records";

const loadServices = async ({ force }: { force: boolean }) =>
  rememberCryptoServices("deposit", await getCryptoV2Services("deposit", { force }));

/** The form of a deposit, and its payment page in the browser. */
export function useDeposit(flow: CryptoFlowNavigator) {
  const remembered = peekCryptoServices("deposit");
  const list = useWalletLoad(
    loadServices,
    "تعذر تحميل عملات وشبكات الإيداع.",
    remembered.length ? remembered : null,
  );
  const services = list.data ?? [];
  const [selected, select] = useServiceChoice(services);
  const [amount, setAmount] = useState("");
  /**
   * The same request is sent again until the form changes, and the server makes one payment page for it. It is forgotten
   * with the screen, because the next customer who deposits the same amount needs a page of their own.
   */
  const requestId = useRef("");
  /** When the request's page was first opened. The next customer must not pay on the same page. */
  const [openedAt, setOpenedAt] = useState<number | null>(null);
  const [isBusy, runAlone] = useOneAtATime();
  useWorkUnderWay(isBusy);
  const captureScreen = useOwnerCapture();

  function forgetRequest(): void {
    requestId.current = "";
    setOpenedAt(null);
  }

  async function openPage({ currency, network }: CryptoService, amountUsd: string): Promise<void> {
    const isStillHere = captureScreen();
    try {
      requestId.current ||= await createCryptoV2RequestId("deposit");
      const deposit = { amountUsd, currency, network, clientRequestId: requestId.current };
      const { checkoutUrl } = await createCryptoV2Deposit(deposit);
      // Android opens no page for an app in the background.
      await untilForeground();
      // After leaving the screen, the user finds the deposit and its page in the operations list.
      if (!isStillHere()) return;
      await openCheckout(checkoutUrl);
      setOpenedAt((first) => first ?? correctedNow().getTime());
    } catch (error) {
      if (asRecord(error).code === DEPOSIT_REQUEST_CLOSED) forgetRequest();
      return list.setError(cryptoErrorMessage(error, "تعذر فتح صفحة الدفع. حاول لاحقًا."));
    }
    void askToFollow(currency, network).then((isFollowing) => {
      if (isFollowing) flow.resetTo("operations");
    });
  }

  function pay(): void {
    const amountUsd = text(plainAmount(amount));
    if (!selected) return list.setError("اختر العملة والشبكة أولًا.");
    if (!readAmount(amountUsd)) return list.setError("أدخل مبلغًا صحيحًا بالدولار.");
    dismissKeyboard();
    void runAlone(async () => {
      list.setError("");
      await openPage(selected, amountUsd);
    });
  }

  return {
    ...list,
    services,
    selected,
    amount,
    isBusy,
    openedAt,
    pay,
    payOnNewPage(): void {
      forgetRequest();
      pay();
    },
    select(service: CryptoService): void {
      forgetRequest();
      select(service);
    },
    changeAmount(entered: string): void {
      forgetRequest();
      setAmount(entered);
      list.setError("");
    },
  };
}

function askToFollow(currency: string, network: string): Promise<boolean> {
  const message = `أكمل دفع ${currency} عبر شبكة ${network}. سيُضاف صافي المبلغ إلى رصيد الدولار بعد التأكيد النهائي.`;
  return askInAlert("تم فتح صفحة الدفع", message, [
    { text: "متابعة العملية", answer: true },
    { text: "حسنًا", style: "cancel", answer: false },
  ]);
}
