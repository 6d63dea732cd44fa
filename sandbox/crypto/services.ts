import { readdirSync } from "node:fs";
import { join } from "node:path";

/** Coins with a network of their own; the others travel on Ethereum. */
const NETWORKS: Readonly<Record<string, readonly string[]>> = {
  USDT: ["TRON", "ETH", "BSC", "SOL", "TON", "POLYGON"],
  USDC: ["ETH", "BSC", "SOL", "POLYGON"],
  BNB: ["BSC"],
  TRX: ["TRON"],
  POL: ["POLYGON"],
  ARB: ["ARBITRUM"],
  AVAX: ["AVALANCHE"],
  ...Object.fromEntries(
    ["BTC", "BCH", "DASH", "DOGE", "LTC", "SOL", "TON", "XMR"].map((coin) => [coin, [coin]]),
  ),
};

/** Each coin that the app has a picture of: as many as a list is likely to hold. */
const COINS = readdirSync(join(__dirname, "../../assets/crypto"))
  .filter((file) => file.endsWith(".png"))
  .map((file) => file.slice(0, -4).toUpperCase());

export const SERVICES = COINS.flatMap((currency) =>
  (NETWORKS[currency] ?? ["ETH"]).map((network) => ({
    currency,
    network,
    available: true,
    min_amount: 1,
    max_amount: 1000,
  })),
);
