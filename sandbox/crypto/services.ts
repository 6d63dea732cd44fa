import { readdirSync } from "node:fs";
import { join } from "node:path";

/** The networks of each coin. All others use Ethereum. */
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

/** All coins that the app has a picture of, so that the list is as long as a real one may be. */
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
