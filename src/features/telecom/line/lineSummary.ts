/*
 * Turns an operator's loosely shaped line data into the label, figure, badge and chips of the
 * query card. Whether the line has a package is decided first, and that one answer steers the main
 * figure, the loan badge and the extra chips. Missing values become empty strings on the way, and
 * chips without text are dropped at the end.
 */
import { formatMoney, rialsText, withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import { firstPresent, type Values } from "../../../lib/values";
import type { SVIconName, SVTone } from "../../../ui";
import { readLineLoan } from "./lineLoan";
import type { TelecomQueryInfo } from "./queryInfo";

export interface LineFact {
  icon: SVIconName;
  text: string;
}

/** A queried line in the few words that its card shows. */
interface LineSummary {
  label: string;
  value: string;
  unit: string;
  badge: LineFact & { tone: SVTone };
  chips: LineFact[];
}

/**
 * Looked up as keys, not values: a null LoanStatus still counts as loan information and gives the
 * badge for no loan.
 */
const LOAN_FIELDS = ["LoanStatus", "loanStatus", "LoanAmount", "loanAmount"];
/**
 * Keys are lower case because the account type is lowered before the lookup.
 */
const ACCOUNT_TYPES = new Map([
  ["prepaid", "دفع مسبق"],
  ["postpaid", "فوترة"],
]);

/** An amount that isn't a number is shown as the operator wrote it. */
function moneyText(value: unknown): string {
  // "1,250.5" is read as 1250.5 and formatted again, while "abc" comes back unchanged. Empty text
  // would count as 0, so callers check for it first.
  const written = text(value);
  const amount = Number(written.replace(/,/g, ""));
  return Number.isFinite(amount) ? formatMoney(amount) : written;
}

/** True if the line has a package instead of a balance. Its fields may be empty. */
function isPackageLine(line: Values): boolean {
  return (
    "ExpDate" in line || "PackageName" in line || ["yemen4g", "y4g"].includes(text(line.providerNetwork))
  );
}

function mainFigure(line: Values, hasPackage: boolean): Pick<LineSummary, "label" | "value" | "unit"> {
  if (hasPackage) {
    const remain = firstPresent(line.Remain, line.avblnce, line.packageBalance, line.availableBalance);
    return { label: "المتبقي من الباقة", value: text(remain) || "—", unit: "" };
  }
  // The text "0" is truthy, so a remaining balance of zero is shown and doesn't fall through to
  // Credit.
  const remain = text(line.Remain);
  if (remain) return { label: "الرصيد المتبقي", value: remain, unit: "" };
  const balance = text(line.Credit) || text(line.CurBal);
  if (balance) return { label: "الرصيد الأساسي", value: moneyText(balance), unit: "ر.ي" };
  return { label: "معلومات الرقم", value: "متاحة", unit: "" };
}

function loanBadge(line: Values, hasPackage: boolean): LineSummary["badge"] {
  // Package lines get the neutral badge even when they carry loan fields.
  if (hasPackage || !LOAN_FIELDS.some((field) => field in line)) {
    return { tone: "primary", icon: "shield-checkmark", text: "تم التحقق" };
  }
  const loan = readLineLoan(line);
  return loan > 0
    ? { tone: "danger", icon: "warning", text: `سلفة ${rialsText(loan, 2)}` }
    : { tone: "success", icon: "checkmark-circle", text: "بدون سلفة" };
}

function packageChips(line: Values): LineFact[] {
  const callBalance = text(line.CallBal);
  // An empty call balance stays empty instead of becoming a zero amount, so its chip is dropped
  // later.
  return [
    { icon: "cube-outline", text: text(line.PackageName) },
    { icon: "calendar-outline", text: text(line.ExpDate) },
    { icon: "call-outline", text: callBalance && withUnit(moneyText(callBalance)) },
  ];
}

export function summarizeLine(line: Values, queryInfo: TelecomQueryInfo): LineSummary {
  const hasPackage = isPackageLine(line);
  // Null entries become empty text here and disappear in the final filter; "none" needs its own
  // check.
  const technologies = queryInfo.techBadges.map(text).filter((badge) => badge !== "none");
  // An unknown account type gives an empty text, hence no chip.
  const chips: LineFact[] = [
    { icon: "person-outline", text: ACCOUNT_TYPES.get(text(queryInfo.accountType).toLowerCase()) ?? "" },
    ...technologies.map((badge): LineFact => ({ icon: "cellular-outline", text: badge })),
    ...(hasPackage ? packageChips(line) : []),
  ];
  return {
    ...mainFigure(line, hasPackage),
    badge: loanBadge(line, hasPackage),
    chips: chips.filter((chip) => chip.text),
  };
}
