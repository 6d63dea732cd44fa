import { useRef, useState } from "react";
import { askInAlert } from "../../../frame/askInAlert";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { text } from "../../../lib/text";
import { plainAmount, readAmount } from "../../../lib/typedAmount";
import { asRecord } from "../../../lib/values";
import { dismissKeyboard } from "../../../platform/keyboard";
import { peekCryptoServices, rememberCryptoServices } from "../currencies/rememberedServices";
import { isSameService } from "../currencies/serviceOrder";
import { useServiceChoice } from "../currencies/useServiceChoice";
import type { CryptoFlowNavigator } from "../flow/cryptoFlow";
import { openCheckout } from "../parts/openCheckout";
import { useWalletLoad } from "../parts/useWalletLoad";
import { createCryptoV2Deposit, createCryptoV2RequestId } from "../wallet/orders";
import { getCryptoV2Services } from "../wallet/queries";
import { cryptoErrorMessage, DEPOSIT_REQUEST_CLOSED } from "../wallet/errors";
import type { CryptoService } from "../wallet/records";

/** Asked for again, a deposit goes out under the same id: the server makes one payment of it. */
interface DepositRequest {
  amount: string;
  service: CryptoService;
  id: string;
}

const loadServices = async ({ force }: { force: boolean }) =>
  rememberCryptoServices("deposit", await getCryptoV2Services("deposit", { force }));

/** From the choice of a coin and an amount to the page where it is paid. */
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
  const request = useRef<DepositRequest | null>(null);
  const [isBusy, runAlone] = useOneAtATime();
  const captureScreen = useOwnerCapture();

  async function requestFor(service: CryptoService, amountUsd: string): Promise<DepositRequest> {
    const last = request.current;
    if (last?.amount === amountUsd && isSameService(last.service, service)) return last;
    const id = await createCryptoV2RequestId("deposit");
    request.current = { amount: amountUsd, service, id };
    return request.current;
  }

  async function openPaymentPage(service: CryptoService, amountUsd: string): Promise<void> {
    const isStillHere = captureScreen();
    const { currency, network } = service;
    const { id: clientRequestId } = await requestFor(service, amountUsd);
    const { checkoutUrl } = await createCryptoV2Deposit({ amountUsd, currency, network, clientRequestId });
    // Whoever has left finds the deposit, with its page, among the operations.
    if (!isStillHere()) return;
    await openCheckout(checkoutUrl);
    void tellOpened(service).then((isFollowing) => {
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
      await openPaymentPage(selected, amountUsd).catch((error: unknown) => {
        if (asRecord(error).code === DEPOSIT_REQUEST_CLOSED) request.current = null;
        list.setError(cryptoErrorMessage(error, "تعذر فتح صفحة الدفع. حاول لاحقًا."));
      });
    });
  }

  return {
    ...list,
    services,
    selected,
    amount,
    isBusy,
    pay,
    select(service: CryptoService): void {
      request.current = null;
      select(service);
    },
    changeAmount(entered: string): void {
      request.current = null;
      setAmount(entered);
      list.setError("");
    },
  };
}

function tellOpened({ currency, network }: CryptoService): Promise<boolean> {
  const message = `أكمل دفع ${currency} عبر شبكة ${network}. سيُضاف صافي المبلغ إلى رصيد الدولار بعد التأكيد النهائي.`;
  return askInAlert("تم فتح صفحة الدفع", message, [
    { text: "متابعة العملية", answer: true },
    { text: "حسنًا", answer: false },
  ]);
}
