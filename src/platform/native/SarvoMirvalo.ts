import { nextForeground } from "../appState";
import { acceptsAddress, buildSettings } from "../buildSettings";
import { openLink } from "../links";

interface Checkout {
  token: string;
  environment: string;
}

/** Shows the payment gateway's checkout in the phone's browser. */
export const SarvoMirvalo = {
  checkoutContractVersion: 2,
  /** Nobody can tell whether the browser still shows the page, where the customer may be about to pay. */
  staysOpen: true,

  async isAvailableAsync() {
    return acceptsAddress(buildSettings.checkoutPage);
  },

  /** Settles when the person comes back; whether anything was paid is for the server to say. */
  async presentAsync({ token }: Checkout): Promise<void> {
    const page = new URL(buildSettings.checkoutPage);
    page.searchParams.set("token", token);
    await openLink(page.href);
    await nextForeground();
  },
};
