/*
 * Plays a planned day of sales on two browser phones that share one server and account, and counts
 * where the screens, the server and each seller's book disagree. Each step goes through enter,
 * then the planted fault, then pay, and then the book's check of the orders received since the
 * step began. After the last step, screens and debts are compared once more for each phone.
 */
import type { Browser } from "@playwright/test";
import { plantFault, takeFault } from "../../sandbox/http/faults";
import { createBook } from "./book";
import { compareDebts } from "./debts";
import { openPhone, type Phone } from "./phone";
import { describeStep, planDay, type Step } from "./plan";
import { enter, pay } from "./play";
import { compareScreens, readScreen } from "./screens";
import { startServer, type Server } from "./server";
import { describePlayed } from "./trail";

interface Day {
  seed: number;
  steps: number;
  /** The numbers of the steps to play; all of them if empty. */
  only: readonly number[];
  /** The services to sell; all of them if empty. */
  services: readonly string[];
  /** What repeated orders get. */
  repeats: string;
}

interface Seller extends Phone {
  book: ReturnType<typeof createBook>;
}

/** Plays one day and prints its trail. Returns the number of mismatches. */
export async function playDay(
  browser: Browser,
  { seed, steps, only, services, repeats }: Day,
): Promise<number> {
  console.info(`\nDay ${seed}`);
  const server = await startServer(repeats);
  let mismatches = 0;
  function report(problems: readonly string[]): void {
    mismatches += problems.length;
    for (const problem of problems) console.info(`   MISMATCH: ${problem}`);
  }

  const sellers: Seller[] = [];
  try {
    for (const name of ["1", "2"]) {
      const phone = await openPhone(browser, name, server.address, server.account);
      sellers.push({ ...phone, book: createBook(server.received, name) });
    }
    for (const step of planDay(seed, steps, services)) {
      // The whole day is planned even if only some steps are played, so the chosen steps keep
      // their numbers.
      if (only.length > 0 && !only.includes(step.number)) continue;
      console.info(describeStep(step));
      const busy = sellers.filter((_, index) => step.isOnBoth || index === step.phone);
      // A step that throws counts as mismatches, with the text of the busy screens, and the day
      // goes on.
      report(await playStep(server, step, busy).catch((error) => describeFailure(error, busy)));
      removeFaults(server, step);
    }
    for (const seller of sellers) {
      console.info(`After work, phone ${seller.name}`);
      report(await compareScreens(seller, server));
      report(await compareDebts(seller, seller.book.debts()));
    }
  } finally {
    // Runs after an error too. The pages close first, so that they don't lose their server while
    // still open.
    await Promise.all(sellers.map(({ page }) => page.context().close()));
    await server.stop();
  }
  return mismatches;
}

/** Returns what is wrong. */
async function playStep(server: Server, step: Step, sellers: readonly Seller[]): Promise<string[]> {
  // Taken before the phones do anything, so that book.check sees every order of this step and none
  // from before.
  const since = server.received.length;
  const earlier = await Promise.all(sellers.map((seller) => enter(seller, step)));
  for (const [index, { name, book }] of sellers.entries()) {
    if (earlier[index]) console.info(`   phone ${name}: the earlier order is ${earlier[index]}`);
    if (earlier[index] === "shown") book.noteSeen(step);
  }
  // If any phone met an earlier order, no phone pays in this step and no fault is planted.
  if (earlier.some(Boolean)) return [];
  // Planted only after the forms are filled in, so that requests made while entering can't use the
  // fault up.
  plantFaults(server, step);
  const problems: string[] = [];
  const outcomes = await Promise.all(sellers.map((seller) => pay(seller, step)));
  for (const [index, { name, book, page }] of sellers.entries()) {
    const played = outcomes[index]!;
    console.info(`   phone ${name}: ${describePlayed(played)}`);
    problems.push(...book.check(step, played, since));
    // A missing outcome is right only if the agent leaves during the step.
    if (!played.verdict && !step.leaves) problems.push(`no outcome is shown: ${await readScreen(page)}`);
  }
  return problems;
}

async function describeFailure(error: unknown, sellers: readonly Seller[]): Promise<string[]> {
  const screens = await Promise.all(sellers.map(({ page }) => readScreen(page)));
  return [`the step could not be played: ${String(error)}`, ...screens.map((text) => `the screen: ${text}`)];
}

function plantFaults({ account }: Server, { fault, sale }: Step): void {
  if (!fault) return;
  const { kind, delayMs = 0, reply = {} } = fault;
  // The fault hits one request. If both phones sell, they share the account's number, so just one
  // of them meets it.
  plantFault({ path: sale.service.path, phone: account.phone, times: 1, kind, delayMs, reply });
}

/** A fault that no request has met isn't meant for the next step. */
function removeFaults({ account }: Server, { sale }: Step): void {
  // Takes faults for this path and account until none is left.
  while (takeFault(sale.service.path, account.phone, ""));
}
