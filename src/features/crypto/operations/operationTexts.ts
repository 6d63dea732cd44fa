import type { SVIconName } from "../../../ui";
import type { CryptoOperation } from "../wallet/records";

export const isDeposit = ({ direction }: CryptoOperation) => direction === "deposit";

export const operationTitle = (operation: CryptoOperation) =>
  isDeposit(operation) ? "إيداع دولار" : "إرسال عملة رقمية";

export const operationIcon = (operation: CryptoOperation): SVIconName =>
  isDeposit(operation) ? "arrow-down" : "arrow-up";
