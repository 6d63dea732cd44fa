import { lazyScreen } from "./lazyScreen";

/** Opened from the dock and, at the app's root, from a link. */
export const QuickRechargeSheet = lazyScreen(
  async () => (await import("../features/telecom/quick/QuickRechargeSheetV3")).default,
);
