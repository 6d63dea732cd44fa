/*
 * Picks the kind of quick order for a number and builds the request body for each kind. The
 * builders only combine their arguments, without state or requests. Each keeps the amount to be
 * recharged apart from the price that the wallet is expected to pay.
 */
import type { Region } from "../../../lib/regions";
import { toNumber } from "../../../lib/numbers";
import type { NetworkKey } from "../../../services/telecom/operators";
import { SETTLEMENT_MODE_REGIONAL, type RechargeMode } from "../../../services/telecom/policyDocument";
import type { WalletQuote } from "../../../services/telecom/quotes";
import type { TelecomOrderRequest } from "../orders/request";
import type { TelecomPackage } from "../packages/packageCatalog";
import { getFixedCreditExecutionProfile, getFixedCreditPackageIdentity } from "./fixedCredit";
import type { Yemen4gPackage } from "./yemen4gPackages";

/** What a number is recharged with: any amount, one of the operator's fixed amounts, or a package by its size. */
type QuickOrderKind = "amount" | "credit" | "yemen4g";

/**
 * Yemen4g is tested first because its profile is empty, which would make it "amount". In the south
 * sabafon gives "credit", in the north "amount".
 */
export function quickOrderKind(network: NetworkKey | "", region: Region): QuickOrderKind | null {
  if (!network) return null;
  if (network === "yemen4g") return "yemen4g";
  return getFixedCreditExecutionProfile(network, region) ? "credit" : "amount";
}

/**
 * The builders spread the whole line into the body, so a field added here is sent as well.
 */
interface OrderedLine {
  network: NetworkKey;
  /** The local number of 9 digits. */
  phone: string;
}

/** The body of a quick order; it is always paid by the wallet, in the user's own region. */
export interface QuickOrder extends TelecomOrderRequest {
  /**
   * Holds the exact price, such as 100.555, and not the 100.56 that is displayed.
   */
  expectedWalletAmount: number;
  customerEnteredAmount?: number;
  requestedSizeGb?: number;
  /**
   * The literal types keep a body with any other way of paying from compiling.
   */
  payFromMobileBalance: false;
  quick_recharge: true;
}

/**
 * Spread after the line, so these values win over fields of the same name. Without "as const", the
 * flags would widen to boolean and no longer fit QuickOrder.
 */
const FROM_WALLET = {
  payFromMobileBalance: false,
  settlementMode: SETTLEMENT_MODE_REGIONAL,
  quick_recharge: true,
} as const;

/**
 * The price and the policy revision come from one quote, so they belong together. A quote of 500
 * for a wallet price of 510 sends 500 as the amount and 510 as the expected wallet amount.
 */
export function amountOrder(line: OrderedLine, mode: RechargeMode, quote: WalletQuote): QuickOrder {
  const { nominalAmount, walletAmount, policyRevision } = quote;
  return {
    ...line,
    ...FROM_WALLET,
    amount: nominalAmount,
    baseAmount: nominalAmount,
    customerEnteredAmount: nominalAmount,
    expectedWalletAmount: walletAmount,
    policyRevision,
    serviceName: "سداد سريع",
    rechargeMode: mode.key,
    force_recharge: false,
  };
}

/**
 * The provider's amount is what the line receives, and the price is what the wallet pays, for
 * example 500 and 510.
 */
export function creditOrder(line: OrderedLine, category: TelecomPackage): QuickOrder {
  return {
    ...line,
    ...FROM_WALLET,
    amount: category.providerAmount,
    baseAmount: category.providerAmount,
    expectedWalletAmount: category.price,
    policyRevision: toNumber(category.policyRevision),
    serviceName: category.name,
    offerId: getFixedCreditPackageIdentity(category),
    actionType: "activate",
  };
}

/**
 * The action comes from the package, because the same offer may be there to activate or to renew.
 * The price is the exact one, not the rounded basePrice.
 */
export function yemen4gOrder(line: OrderedLine, pkg: Yemen4gPackage): QuickOrder {
  return {
    ...line,
    ...FROM_WALLET,
    amount: pkg.providerAmount,
    baseAmount: pkg.providerAmount,
    expectedWalletAmount: pkg.price,
    policyRevision: pkg.policyRevision,
    serviceName: pkg.name,
    offerId: pkg.offerId,
    actionType: pkg.actionType,
    requestedSizeGb: pkg.sizeGb,
  };
}
