import { rialsText } from "../../lib/money";
import type { DebtorSummary } from "./model/summaries";

/** How a customer stands with the agent, as people say it: what he owes, or what he has paid too much. */
export const balanceText = ({ balance, excess }: Pick<DebtorSummary, "balance" | "excess">): string =>
  excess > 0 ? `له ${rialsText(excess, 2)}` : rialsText(balance, 2);
