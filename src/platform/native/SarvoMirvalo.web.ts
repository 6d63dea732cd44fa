import { buildSettings } from "../buildSettings";
import { openDialog } from "../web/dialog";
import { element } from "../web/elements";

/** Shows the sandbox server's checkout page in place of the payment gateway's. */
export const SarvoMirvalo = {
  checkoutContractVersion: 2,
  /** The dialog's page is gone once the person is back. */
  staysOpen: false,

  async isAvailableAsync() {
    return true;
  },

  /** Settles when the user leaves the checkout; whether anything was paid is for the server to say. */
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
