/** The two halves of the telecom workspace. */
export type TelecomTab = "packages" | "recharge";
