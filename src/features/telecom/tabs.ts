import type { SVTab } from "../../ui";

export type TelecomTab = "packages" | "recharge";

/** The two halves of the telecom workspace. */
export const TELECOM_TABS: readonly SVTab<TelecomTab>[] = [
  { key: "recharge", label: "السداد" },
  { key: "packages", label: "الباقات" },
];
