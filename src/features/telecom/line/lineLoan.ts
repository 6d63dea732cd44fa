import { asRecord, firstPresent } from "../../../lib/values";

/** The loan that a queried line owes its operator, in rials; 0 when it owes none. */
export function readLineLoan(lineData: unknown): number {
  const line = asRecord(lineData);
  const status = Number(firstPresent(line.LoanStatus, line.loanStatus, line.loan_status));
  const amount = firstPresent(line.LoanAmount, line.loanAmount, line.loan_amount);
  return status === 1 ? Math.max(0, parseFloat(String(amount).replace(/,/g, "")) || 0) : 0;
}

export interface QueriedLine {
  network: string | null;
  accountType: string;
  lineData: unknown;
}

/** Only a package for a prepaid "ym" line pays the line's loan off as well. */
export function loanPaidWithPackage({ network, accountType, lineData }: QueriedLine): number {
  return network === "ym" && accountType !== "postpaid" ? readLineLoan(lineData) : 0;
}
