import { buildSettings } from "../buildSettings";
import { openDialog } from "../web/dialog";
import { element } from "../web/elements";

/** Shows the sandbox server's checkout page in place of the payment gateway's. */
export const SarvoMirvalo = {
  checkoutContractVersion: 2,
  /** The page is closed together with the dialog. */
  staysOpen: false,

  async isAvailableAsync() {
    return true;
  },

  /** Resolves when the user leaves the checkout. Only the server knows whether anything was paid. */
  presentAsync({ token }: { token: string; environment: string }): Promise<void> {
    return new Promise((resolve) => {
      const page = element("iframe", {
        title: "صفحة الدفع",
        src: `${buildSettings.checkoutPage}?token=${encodeURIComponent(token)}`,
      });
      const leave = () => {
        window.removeEventListener("message", onMessage);
        close();
        resolve();
      };
      const onMessage = ({ source, data }: MessageEvent<{ type?: string } | null>) => {
        if (source === page.contentWindow && data?.type === "sarvo-checkout-closed") leave();
      };
      window.addEventListener("message", onMessage);
      const close = openDialog({
        testId: "checkout",
        title: "الدفع",
        wide: true,
        content: [page],
        buttons: [{ text: "إغلاق", style: "cancel", onPress: leave }],
        onDismiss: leave,
      });
    });
  },
};
