import { parseArgs } from "node:util";
import { chromium } from "@playwright/test";
import { findBrowser } from "../tools/browser.mjs";
import { playDay } from "./day";

/*
 * Plays random days of a shop with two phones against the sandbox server, and compares what the screens say with the
 * server's ledger:
 *
 *   node --import tsx scripts/shopDays/main.ts --seed 1 --steps 60
 *
 * --days 5       plays the seeds 1 to 5
 * --only 12,17   plays only these steps of the day, to find the shortest way to a mismatch
 * --services "recharge,digital store"
 * --repeats refused   what repeated orders get: a kind of sandbox/http/repeats.ts
 *
 * The browser app must be built (npm start does that). WEB_APP_FOLDER names another folder than dist.
 */

const { values } = parseArgs({
  options: {
    seed: { type: "string", default: "1" },
    days: { type: "string", default: "1" },
    steps: { type: "string", default: "60" },
    only: { type: "string", default: "" },
    services: { type: "string", default: "" },
    repeats: { type: "string", default: "first" },
  },
});
const list = (text: string) => text.split(",").filter(Boolean);

async function main(): Promise<number> {
  const browser = await chromium.launch({ executablePath: await findBrowser() });
  const first = Number(values.seed);
  let mismatches = 0;
  try {
    for (let seed = first; seed < first + Number(values.days); seed++) {
      mismatches += await playDay(browser, {
        seed,
        steps: Number(values.steps),
        only: list(values.only).map(Number),
        services: list(values.services),
        repeats: values.repeats,
      });
    }
  } finally {
    await browser.close();
  }
  return mismatches;
}

main().then(
  (mismatches) => {
    console.info(mismatches ? `${mismatches} mismatches.` : "Everything matches.");
    process.exit(mismatches ? 1 : 0);
  },
  (error: unknown) => {
    console.error(error);
    process.exit(1);
  },
);
