import { number, text, type Body } from "../http/body";
import type { Call } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import { perAccount, type Account } from "../state/accounts";
import { book, type Route } from "../state/ledger";
import { pricedPackage } from "./catalog";
import { loanOf } from "./lines";
import { networkOf, type Network } from "./networks";
import { findPackage, PACKAGES, serviceKeyOf, type Package } from "./packages";
import { isCrossRegionNetwork, offersMode, policyOf } from "./policy";
import { publishTariff, SERVICES, tariffOf, walletPrice } from "./tariff";

/** The last two digits of the number choose an order's outcome. With any others, it succeeds. */
const ENDINGS = {
  pending: "02",
  priceChanged: "05",
  alternative: "07",
  cutAfterBooking: "08",
  refused: "09",
  duplicateWarning: "88",
};

interface Order {
  phone: string;
  network: Network;
  nominal: number;
  title: string;
  serviceKey: string;
  isCrossRegion: boolean;
  isPaidByLine: boolean;
  details: Record<string, unknown>;
}

const PRICE_TOLERANCE = 0.011;

/**
 * Numbers whose price has just changed. An order that succeeds removes its number, so that the next one meets a new
 * price again.
 */
const repricedNumbers = perAccount(() => new Set<string>());

export function orderRecharge(call: Call): Reply {
  const { account, body } = call;
  const line = readLineOf(account, body);
  const mode = text(body.rechargeMode);
  const region = line.isCrossRegion ? "north" : account.region;
  if (!offersMode(region, line.network, mode)) refuse("طريقة السداد غير متاحة لهذه الشبكة.");
  const serviceKey = `${line.network}.${mode}` as const;
  if (line.nominal < 50) refuse("أقل مبلغ للسداد هو 50 ريال.");
  return carryOut(call, {
    ...line,
    serviceKey,
    title: SERVICES[serviceKey]?.label ?? "سداد رصيد",
    isPaidByLine: false,
    details: { operationKind: "recharge", operationLabel: "شحن / سداد رصيد" },
  });
}

export function orderPackage(call: Call): Reply {
  const { account, body } = call;
  const line = readLineOf(account, body);
  const wanted =
    findPackage(line.network, text(body.offerId)) ?? refuse("هذه الباقة غير موجودة في الكتالوج.");
  const loan = line.network === "ym" ? loanOf(line.phone) : 0;
  if (![wanted.providerAmount, wanted.providerAmount + loan].includes(line.nominal)) {
    refuse("قيمة الباقة لا تطابق الكتالوج. حدّث الباقات ثم أعد المحاولة.");
  }
  if (line.phone.endsWith(ENDINGS.alternative)) offerAlternative(account, wanted, line.phone);
  return carryOut(call, {
    ...line,
    serviceKey: serviceKeyOf(wanted),
    title: wanted.name,
    isPaidByLine: body.payFromMobileBalance === true,
    details: {
      operationKind: "package",
      operationLabel: "تفعيل باقة",
      offerId: wanted.offerId,
      actionType: text(body.actionType) || "activate",
    },
  });
}

function readLineOf(account: Account, body: Body) {
  const phone = text(body.phone);
  const network = networkOf(phone) ?? refuse("رقم الهاتف غير صحيح.");
  if (text(body.network) !== network) refuse("الرقم لا يتبع هذه الشبكة.");
  const isCrossRegion = body.settlementMode === "south_to_north";
  if (isCrossRegion && !(account.region === "south" && isCrossRegionNetwork(network))) {
    refuse("التنفيذ عبر حساب الشمال غير متاح لهذا الرقم.");
  }
  return { phone, network, isCrossRegion, nominal: number(body.amount) };
}

function carryOut(call: Call, order: Order): Reply {
  const { account, body } = call;
  const { phone } = order;
  if (phone.endsWith(ENDINGS.refused)) refuse("لم يتم التسديد", { RD: "لم يتم التسديد" });
  if (phone.endsWith(ENDINGS.duplicateWarning) && body.force_recharge !== true) {
    const warning = "تم التسديد لهذا الرقم قبل قليل. هل تريد تنفيذ عملية جديدة؟";
    refuse(warning, { RC: 88, code: "duplicate_warning", message: warning });
  }
  const price = order.isPaidByLine ? 0 : agreedPrice(account, order, body);
  if (price > account.balance) refuse("رصيدك لا يكفي لهذه العملية.", { code: "INSUFFICIENT_BALANCE" });

  const isPending = phone.endsWith(ENDINGS.pending);
  const route: Route = order.isCrossRegion ? "north" : account.region;
  const row = book(account, {
    title: order.title,
    category: "telecom",
    kind: order.isPaidByLine ? "neutral" : "debit",
    amount: price,
    target: phone,
    status: isPending ? "pending" : "success",
    route,
    details: order.details,
  });
  repricedNumbers(account).delete(phone);
  if (phone.endsWith(ENDINGS.cutAfterBooking)) call.breakConnection();

  const result = {
    operationRef: row.ref,
    newBalance: account.balance,
    balanceAfter: account.balance,
    deductedAmount: price,
    phone,
    route,
  };
  if (!isPending) return done(result);
  return { success: false, RC: 2, pending: true, RD: "العملية قيد التنفيذ لدى المشغّل.", ...result };
}

/** The current price. Refuses the order if the agent has confirmed another one. */
function agreedPrice(account: Account, order: Order, body: Body): number {
  const repriced = repricedNumbers(account);
  if (order.phone.endsWith(ENDINGS.priceChanged) && !repriced.has(order.phone)) {
    repriced.add(order.phone);
    publishTariff(account, { isRaised: !tariffOf(account).isRaised });
  }
  const price = walletPrice(account, order.serviceKey, order.nominal, order.isCrossRegion);
  if (!price) refuse("سعر هذه الخدمة غير مضبوط حاليًا من الإدارة.");
  const confirmed = number(body.expectedWalletAmount);
  if (Math.abs(confirmed - price) < PRICE_TOLERANCE) return price;
  return refuse("تغيّر سعر العملية. راجع المبلغ الجديد ثم نفّذ مرة أخرى.", {
    errorCode: confirmed ? "PRICE_CHANGED" : "PRICE_CONFIRMATION_REQUIRED",
    newWalletAmount: price,
    policyRevision: tariffOf(account).revision,
    telecomPolicy: policyOf(account),
  });
}

/** Some lines accept only one package of their network. Any other is refused with a hint at that one. */
function offerAlternative(account: Account, wanted: Package, phone: string) {
  const { network } = wanted;
  const suitable = PACKAGES.find((entry) => entry.network === network);
  if (!suitable || suitable === wanted) return;
  const { offerId, name, providerAmount, price, serviceKey, policyRevision, unitRate } = pricedPackage(
    account,
    suitable,
  );
  refuse("هذه الباقة لا تناسب الخط.", {
    suggestedAlternative: { offerId, name, providerAmount, walletAmount: price, serviceKey, policyRevision },
    alternativePayload: {
      offerId,
      providerAmount,
      serviceKey,
      unitRate,
      network,
      phone,
      actionType: "activate",
    },
  });
}
