import { positiveNumber, toNumber } from "../../../lib/numbers";
import type { CryptoOperation } from "../wallet/records";

const readFee = (value: unknown): number | null => {
  const fee = value === undefined ? NaN : Number(value);
  return Number.isFinite(fee) ? Math.max(0, fee) : null;
};

/** What a send cost. A fee that the server doesn't name is calculated from the other amounts. */
export function sendFees(operation: CryptoOperation): { network: number; total: number } {
  const { requested_usd, fee_usd, network_fee_usd, total_fee_usd, debited_usd } = operation;
  const platform = toNumber(fee_usd);
  const network =
    readFee(network_fee_usd) ?? positiveNumber(toNumber(debited_usd) - toNumber(requested_usd) - platform);
  return { network, total: readFee(total_fee_usd) ?? platform + network };
}
