import { acceptsAddress } from "../../../platform/buildSettings";
import { canOpenLink, openLink } from "../../../platform/links";
import { NO_CHECKOUT_PAGE } from "../wallet/errors";

/** Opens a deposit's payment page in the browser. Rejects with an error code if there is none to open. */
export async function openCheckout(address: string): Promise<void> {
  const canOpen = acceptsAddress(address) && (await canOpenLink(address).catch(() => false));
  if (!canOpen) throw new Error(NO_CHECKOUT_PAGE);
  await openLink(address);
}
