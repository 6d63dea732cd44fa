/*
 * Runs the project's checks and ends with code 0 only if all of them passed. The packages and the
 * browser are made ready first, as the checks depend on them. `check` records a failure in
 * `results` instead of throwing, so the later checks still run and the summary can name each
 * failed one.
 */
import { findBrowser } from "./tools/browser.mjs";
import { installPackages } from "./tools/packages.mjs";
import { run } from "./tools/run.mjs";
import { buildWebApp } from "./tools/webApp.mjs";

await installPackages();
await findBrowser();

const results = [];

/**
 * The command is split at each space, so no argument may contain one. Output is printed only after
 * a failure.
 */
async function check(name, command, env) {
  const started = Date.now();
  const { code, output } = await run("npx", command.split(" "), { env });
  if (code !== 0) console.log(`\n${output.trim()}\n`);
  const seconds = ((Date.now() - started) / 1000).toFixed(0);
  console.log(`${code === 0 ? "ok    " : "FAILED"} ${name} (${seconds} s)`);
  results.push({ name, hasPassed: code === 0 });
}

await Promise.all([
  check("types on the phone", "tsc --noEmit -p tsconfig.json"),
  check("types in the browser", "tsc --noEmit -p tsconfig.web.json"),
  check("lint", "eslint . --max-warnings 0"),
  check("formatting", "prettier --check . --log-level warn"),
  check("JavaScript bundle", "expo export -p android --output-dir node_modules/.cache/android-bundle"),
]);
// Without warnings, and without the whole page when a text is missing on it: the reason would be lost among them.
await check("unit tests", "jest --maxWorkers=50% --silent --reporters summary", { DEBUG_PRINT_LIMIT: "0" });
await check("Android project", "expo prebuild -p android --no-install --clean");
// The journeys come last, after the browser app was brought up to date.
await buildWebApp();
console.log("Running the journeys…");
await check("journeys in the browser", "playwright test --reporter dot");

const failed = results.filter(({ hasPassed }) => !hasPassed);
if (failed.length > 0) console.log(`\nFailed: ${failed.map(({ name }) => name).join(", ")}`);
console.log(`\n${results.length - failed.length} passed, ${failed.length} failed`);
process.exit(failed.length === 0 ? 0 : 1);
