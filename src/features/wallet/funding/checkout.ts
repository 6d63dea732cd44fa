import { getNativeModule } from "../../../platform/nativeModules";
import type { CheckoutSession } from "./serverRecords";
import { duringOutsideDialog } from "../../../platform/outsideDialogs";

const CONTRACT_VERSION = 2;
const TOKEN_LIMIT = 8192;

const findModule = () => getNativeModule("SarvoMirvalo");

/** Only another build of the app has a usable module. */
export const isCheckoutOutdated = () => findModule()?.checkoutContractVersion !== CONTRACT_VERSION;

/** Whether a checkout that was opened can still be paid after the return to the app. */
export const mayCheckoutStayOpen = () => findModule()?.staysOpen === true;

export async function mirvaloNativeAvailable(): Promise<boolean> {
  const module = findModule();
  if (module?.checkoutContractVersion !== CONTRACT_VERSION || !module.isAvailableAsync) return false;
  return (await module.isAvailableAsync()) === true;
}

export async function presentMirvaloPayment({ token, environment }: CheckoutSession): Promise<void> {
  const module = findModule();
  if (!module?.presentAsync || !(await mirvaloNativeAvailable())) {
    throw new Error("PAYMENT_NATIVE_UNAVAILABLE");
  }
  if (!token.trim() || token.length > TOKEN_LIMIT || environment !== "prod") {
    throw new Error("PAYMENT_SESSION_INVALID");
  }
  await duringOutsideDialog(module.presentAsync({ token, environment }));
}
