/*
 * Turns a package and a line into either an order for the execution sheet or a problem to show to
 * the agent. The line's account type comes from the query or from the agent's choice, its
 * technologies and loan from the query data. orderPackage runs the checks in a fixed order: state
 * of the query, suitability, price.
 */
import { text } from "../../../lib/text";
import { LOCAL_PHONE_LENGTH, QUERY_SUPPORTED_NETWORKS } from "../../../services/telecom/operators";
import { loanPaidWithPackage } from "../line/lineLoan";
import type { TelecomQueryInfo } from "../line/queryInfo";
import type { PhoneData } from "../numbers/phoneData";
import type { ModalConfig } from "../orders/draft";
import type { OrderProblem } from "../orders/orderProblem";
import { buildPackageDraft, quotePackageWalletAmount, type PackageTerms } from "../orders/packageDraft";
import type { ListedPackage } from "./activeOffers";
import { detectLineTechProfile, resolveAllowedPackageTechs } from "./lineProfile";
import { buildPackageActionState } from "./packageAction";
import { isPackageVisibleForFilters, type AccountLock } from "./packageFilters";

/** If the line can't be queried, the agent chooses its account type. */
export function isAccountTypeChosen({ phone, network }: PhoneData): boolean {
  // An incomplete number doesn't offer the choice yet. The null check also has to come before the
  // set lookup, which takes a known network.
  return phone.length === LOCAL_PHONE_LENGTH && network !== null && !QUERY_SUPPORTED_NETWORKS.has(network);
}

/** "prepaid", "postpaid" or another word of the operator's; "none" if unknown. */
export function lineAccountType(
  phoneData: PhoneData,
  queryInfo: TelecomQueryInfo,
  chosenType: string,
): string {
  // The agent's choice counts only here; for all other lines it is ignored, even when the query
  // gave no account type.
  if (isAccountTypeChosen(phoneData)) return chosenType;
  const accountType = text(queryInfo.accountType);
  return accountType && accountType !== "unknown" ? accountType : "none";
}

export function accountLock(accountType: string): AccountLock {
  // Any other word of the operator's means no lock, so packages for both account types stay
  // available.
  return accountType === "prepaid" || accountType === "postpaid" ? accountType : "none";
}

/** The line for which packages are sold, and the terms on which they are priced. */
export interface PackageLine extends PackageTerms {
  phone: string;
  accountType: string;
  queryInfo: TelecomQueryInfo;
}

export function loanOf({ network, accountType, queryInfo }: PackageLine): number {
  return loanPaidWithPackage({ network, accountType, lineData: queryInfo.data });
}

const UNSUITABLE: OrderProblem = {
  title: "باقة غير مناسبة",
  message: "هذه الباقة لا تطابق نوع الخط أو التقنية المتاحة لهذا الرقم.",
};

const UNPRICED: OrderProblem = {
  title: "تعذر التسعير",
  message: "القيمة الأساسية أو سعر هذه الباقة غير متاح في الكتالوج الحالي. حدّث الباقات ثم أعد المحاولة.",
};

const UNPRICED_IN_NORTH: OrderProblem = {
  title: "تعذر التسعير",
  message: "تعذر حساب سعر هذه الباقة عبر الشمال من السياسة الحالية. حدّث البيانات ثم أعد المحاولة.",
};

/** The order for the execution sheet, or why the line cannot have the package. */
export function orderPackage(
  { pkg, category }: ListedPackage,
  line: PackageLine,
  actionType: "activate" | "renew",
): ModalConfig | OrderProblem {
  const { network, phone, accountType, queryInfo } = line;
  const { pending, title, message } = buildPackageActionState({ network, cleanPhone: phone, queryInfo });
  // Must come before the suitability check: until a "ym" query succeeds, that check applies no
  // technology limits and would let unsuitable packages through.
  if (pending) return { title, message };

  const profile = detectLineTechProfile(queryInfo);
  // No selected filter is passed, so the chip chosen on the screen has no influence on whether a
  // package can be ordered.
  const isSuitable = isPackageVisibleForFilters(pkg, category, {
    lockedAccountType: accountLock(accountType),
    allowedTechs: resolveAllowedPackageTechs(profile),
    hasLockedTechProfile: profile.hasAny,
    network,
    queryState: queryInfo.state,
  });
  if (!isSuitable) return UNSUITABLE;

  // The same loan goes into the quote and into the draft, so the sheet names the loan that its
  // price contains.
  const loan = loanOf(line);
  const price = quotePackageWalletAmount(pkg, loan, line);
  // A missing or zero price ends the order here. The north rate only selects which message
  // explains it.
  if (!price) return line.northRate > 0 ? UNPRICED_IN_NORTH : UNPRICED;
  return { visible: true, accountType, pkg: buildPackageDraft(pkg, price, loan, actionType) };
}
