import { useRef, useState } from "react";
import { useApp } from "../../../frame/AppContext";
import { askInAlert } from "../../../frame/askInAlert";
import { payOnce } from "../../../frame/payOnce";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { text } from "../../../lib/text";
import { plainAmount, readAmount } from "../../../lib/typedAmount";
import { asRecord } from "../../../lib/values";
import { untilForeground } from "../../../platform/appState";
import { dismissKeyboard } from "../../../platform/keyboard";
import { replyText, type ReplyEnvelope } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { peekCryptoServices, rememberCryptoServices } from "../currencies/rememberedServices";
import { useServiceChoice } from "../currencies/useServiceChoice";
import type { CryptoFlowNavigator } from "../flow/cryptoFlow";
import { dollarsText } from "../parts/figures";
import { openCheckout } from "../parts/openCheckout";
import { useWalletLoad } from "../parts/useWalletLoad";
import { createCryptoV2Deposit, createCryptoV2RequestId } from "../wallet/orders";
import { getCryptoV2Services } from "../wallet/queries";
import {
  cryptoErrorMessage,
  CryptoWalletError,
  DEPOSIT_REQUEST_CLOSED,
  refusesOrder,
  replyOrRefusal,
} from "../wallet/errors";
import type { CryptoService } from "../wallet/records";

const NOT_OPENED = "تعذر فتح صفحة الدفع. حاول لاحقًا.";

const loadServices = async ({ force }: { force: boolean }) =>
  rememberCryptoServices("deposit", await getCryptoV2Services("deposit", { force }));

/** From the choice of a coin and an amount to the page where it is paid. */
export function useDeposit(flow: CryptoFlowNavigator) {
  const { userInfo } = useApp();
  const remembered = peekCryptoServices("deposit");
  const list = useWalletLoad(
    loadServices,
    "تعذر تحميل عملات وشبكات الإيداع.",
    remembered.length ? remembered : null,
  );
  const services = list.data ?? [];
  const [selected, select] = useServiceChoice(services);
  const [amount, setAmount] = useState("");
  /** As long as nothing is changed, the same request goes out: the server makes one payment of it. */
  const requestId = useRef("");
  const [isBusy, runAlone] = useOneAtATime();
  const captureScreen = useOwnerCapture();

  async function requestPage(service: CryptoService, amountUsd: string): Promise<void> {
    const isStillHere = captureScreen();
    const { currency, network } = service;
    await payOnce({
      scope: getAccountScope(userInfo),
      order: ["crypto-deposit", currency, network, readAmount(amountUsd)],
      price: dollarsText(amountUsd),
      // Money moves only on the page, so there is nothing to ask about an earlier one.
      isRetry: true,
      async newRequestId() {
        requestId.current ||= await createCryptoV2RequestId("deposit");
        return requestId.current;
      },
      isWanted: isStillHere,
      isAboutOrder: refusesOrder,
      send: ({ id: clientRequestId }) =>
        replyOrRefusal(createCryptoV2Deposit({ amountUsd, currency, network, clientRequestId })),
      async tell(reply, attempt) {
        // Android opens no page for an app that is away.
        await untilForeground();
        // Whoever has left finds the deposit, with its page, among the operations.
        if (!isStillHere()) return false;
        if (attempt) await openPage(service, reply);
        else list.setError(replyText(reply, NOT_OPENED));
        return true;
      },
    });
  }

  async function openPage(service: CryptoService, reply: ReplyEnvelope): Promise<void> {
    try {
      if (!reply.checkoutUrl) throw new CryptoWalletError("", reply);
      await openCheckout(text(reply.checkoutUrl));
    } catch (error) {
      if (asRecord(error).code === DEPOSIT_REQUEST_CLOSED) requestId.current = "";
      return list.setError(cryptoErrorMessage(error, NOT_OPENED));
    }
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
      await requestPage(selected, amountUsd);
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
      requestId.current = "";
      select(service);
    },
    changeAmount(entered: string): void {
      requestId.current = "";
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
