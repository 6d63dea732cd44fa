import { rialsText } from "../../lib/money";
import type { DebtorSummary } from "./model/summaries";

/** The customer's balance in words: what he owes, or what he has overpaid. */
export const balanceText = ({ balance, excess }: Pick<DebtorSummary, "balance" | "excess">): string =>
  excess > 0 ? `له ${rialsText(excess, 2)}` : `${balance > 0 ? "عليه " : ""}${rialsText(balance, 2)}`;
