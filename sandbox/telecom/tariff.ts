/*
 * Works out what an account's wallet pays for a service. unitRate looks the service up in a table
 * shared by the accounts and adjusts its rate by the account's own Tariff. walletPrice applies
 * that rate to one sale and storedPrices to a service's packages, so both follow publishTariff
 * from their next call.
 */
import { perAccount, type Account } from "../state/accounts";
import { toMoney, type Route } from "../state/ledger";
import type { Network } from "./networks";
import { PACKAGES, serviceKeyOf } from "./packages";

/** An account's version of the price list. Each account has its own, so that tests don't change each other's prices. */
export interface Tariff {
  revision: number;
  isRaised: boolean;
  hasPrices: boolean;
}

export const tariffOf = perAccount<Tariff>(() => ({ revision: 7, isRaised: false, hasPrices: true }));

export const CROSS_REGION_RATE = 0.3;
/**
 * Added to the rate, not multiplied: 1.02 becomes 1.05.
 */
const RAISE = 0.03;

interface Service {
  label: string;
  rates: { unified: number } | Record<Route, number>;
  /** Each package has its own price, instead of a rate for all. */
  isStored?: true;
}

export const SERVICES: Record<`${Network}.${string}`, Service> = {
  "ym.recharge_standard": { label: "سداد رصيد", rates: { unified: 1.02 } },
  "ym.package_standard": { label: "باقات يمن موبايل", rates: { unified: 1.02 } },
  "yemen4g.recharge_standard": { label: "سداد رصيد", rates: { south: 1.02, north: 1.04 } },
  "yemen4g.package_standard": {
    label: "باقات يمن فورجي",
    rates: { south: 1.02, north: 1.04 },
    isStored: true,
  },
  "yemen4g.package_change": { label: "تغيير باقة يمن فورجي", rates: { south: 1.02, north: 1.04 } },
  "you.recharge_open": { label: "رصيد مفتوح", rates: { south: 1.03, north: 1.05 } },
  "you.dealer_instant": { label: "شحن فوري جملة ديلر", rates: { south: 1.01, north: 1.02 } },
  "you.package_standard": { label: "باقات YOU", rates: { south: 1.03, north: 1.05 } },
  "sabafon.postpaid_recharge": { label: "فوترة", rates: { south: 1.04, north: 1.04 } },
  "sabafon.units_open": { label: "وحدات مفتوح", rates: { south: 1.04, north: 1.03 } },
  "sabafon.dealer_instant": { label: "شحن فوري جملة ديلر", rates: { south: 1.02, north: 1.01 } },
  "sabafon.package_standard": { label: "باقات سبأفون", rates: { south: 1.04, north: 1.03 } },
  "sabafon.south_credit_categories": { label: "فئات سداد سبأفون", rates: { south: 1.04, north: 1.04 } },
  "way.package_standard": { label: "باقات واي", rates: { south: 1.03, north: 1.03 } },
  "way.credit_categories": { label: "فئات سداد واي", rates: { south: 1.03, north: 1.03 } },
};

/** Wallet rials per rial at the operator; 0 while the price list is empty. */
export function unitRate(account: Account, serviceKey: string, route: Route): number {
  const { isRaised, hasPrices } = tariffOf(account);
  const service = SERVICES[serviceKey as keyof typeof SERVICES];
  // An unknown key gives 0 too, so callers can't tell it from an empty price list.
  if (!service || !hasPrices) return 0;
  const rate = "unified" in service.rates ? service.rates.unified : service.rates[route];
  return toMoney(rate + (isRaised ? RAISE : 0));
}

export function walletPrice(
  account: Account,
  serviceKey: string,
  nominal: number,
  isCrossRegion: boolean,
): number {
  // A cross-region sale takes the north rate wherever the account is, and then the
  // CROSS_REGION_RATE share of that price. With yemen4g.recharge_standard and no raise, 1000 costs
  // an account in the south 1020, but 1000 × 1.04 × 0.3 = 312 across regions.
  const price = toMoney(nominal * unitRate(account, serviceKey, isCrossRegion ? "north" : account.region));
  return isCrossRegion ? toMoney(price * CROSS_REGION_RATE) : price;
}

export function publishTariff(account: Account, change: Partial<Omit<Tariff, "revision">>) {
  const tariff = tariffOf(account);
  // Changes the object in place, so that unitRate meets the new values through tariffOf. Fields
  // left out of the change stay as they are, and revision comes last so that the change can't
  // override it.
  Object.assign(tariff, change, { revision: tariff.revision + 1 });
}

/** The package prices of a service without a general rate, in thousandths of a rial. */
export function storedPrices(account: Account, serviceKey: string) {
  const priced = PACKAGES.filter((entry) => serviceKeyOf(entry) === serviceKey);
  // Rounds to whole thousandths, as multiplying by a rate can leave a binary remainder: 250 at
  // 1.03 becomes 257500. With an empty price list these are 0, while baseMillis keeps its amount.
  const millis = (amount: number, route: Route) =>
    Math.round(amount * 1000 * unitRate(account, serviceKey, route));
  return Object.fromEntries(
    priced.map(({ offerId, providerAmount }) => [
      offerId,
      {
        baseMillis: providerAmount * 1000,
        prices: { south: millis(providerAmount, "south"), north: millis(providerAmount, "north") },
      },
    ]),
  );
}
