import { oncePerObject } from "../../../lib/oncePerObject";
import { text } from "../../../lib/text";
import { textOrder } from "../../../lib/textOrder";
import type { CryptoService } from "../wallet/records";

/** Sorts the wallet's currencies and networks: the most used ones first, then the others by name. */

export const POPULAR_CRYPTO_CURRENCIES: readonly string[] = [
  ...["USDT", "USDC", "BTC", "ETH", "BNB"],
  ...["TRX", "SOL", "TON", "LTC", "DOGE"],
];
export const POPULAR_CRYPTO_NETWORKS: readonly string[] = [
  ...["TRON", "BSC", "ETH", "SOL", "TON"],
  ...["POLYGON", "BTC", "LTC", "DOGE"],
];

const byName = textOrder("en", { sensitivity: "base" });

const compareBy = (popular: readonly string[]) => {
  const rank = (code: string) => {
    const place = popular.indexOf(code.toUpperCase());
    return place < 0 ? popular.length : place;
  };
  return (a: string, b: string) => rank(a) - rank(b) || byName(a, b);
};

export const compareCryptoCurrencies = compareBy(POPULAR_CRYPTO_CURRENCIES);
export const compareCryptoNetworks = compareBy(POPULAR_CRYPTO_NETWORKS);

/** Also leaves out services that aren't available or have no currency or network. */
export const sortCryptoServices = oncePerObject(
  (services: readonly CryptoService[]): readonly CryptoService[] =>
    services
      .filter(({ available, currency, network }) => available !== false && currency && network)
      .sort(
        (a, b) =>
          compareCryptoCurrencies(a.currency, b.currency) || compareCryptoNetworks(a.network, b.network),
      ),
);

/** The services whose currency or network contains the text, or all if it is blank. */
export function filterCryptoServices(services: readonly CryptoService[], search = ""): CryptoService[] {
  const query = text(search).toUpperCase();
  return sortCryptoServices(services).filter(({ currency, network }) =>
    [currency, network].some((code) => code.toUpperCase().includes(query)),
  );
}

export function preferredCryptoService(services: readonly CryptoService[]): CryptoService | null {
  return sortCryptoServices(services)[0] ?? null;
}

export function isSameService(a: CryptoService | null, b: CryptoService | null): boolean {
  return a?.currency === b?.currency && a?.network === b?.network;
}
