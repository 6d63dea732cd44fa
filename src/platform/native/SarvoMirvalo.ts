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
  /** The app can't know whether the browser still shows the page. The customer may still pay there. */
  staysOpen: true,

  async isAvailableAsync() {
    return acceptsAddress(buildSettings.checkoutPage);
  },

  /** Resolves when the user returns to the app. Only the server knows whether anything was paid. */
  async presentAsync({ token }: Checkout): Promise<void> {
    const page = new URL(buildSettings.checkoutPage);
    page.searchParams.set("token", token);
    await openLink(page.href);
    await nextForeground();
  },
};
