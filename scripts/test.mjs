import { findBrowser } from "./tools/browser.mjs";
import { installPackages } from "./tools/packages.mjs";
import { run } from "./tools/run.mjs";
import { buildWebApp } from "./tools/webApp.mjs";

await installPackages();
const browser = await findBrowser();

const results = [];

async function check(name, command, env) {
  const started = Date.now();
  const { code, output } = await run("npx", command.split(" "), { env });
  const seconds = ((Date.now() - started) / 1000).toFixed(0);
  if (code !== 0) console.log(output);
  console.log(`${code === 0 ? "ok    " : "FAILED"} ${name} (${seconds} s)`);
  results.push(code === 0);
}

await Promise.all([
  check("types on the phone", "tsc --noEmit -p tsconfig.json"),
  check("types in the browser", "tsc --noEmit -p tsconfig.web.json"),
  check("lint", "eslint . --max-warnings 0"),
  check("JavaScript bundle", "expo export -p android --output-dir node_modules/.cache/android-bundle"),
]);
await check("unit tests", "jest --maxWorkers=50%");
await check("Android project", "expo prebuild -p android --no-install --clean");
await buildWebApp();
await check("journeys in the browser", "playwright test", { CHROMIUM_PATH: browser });

const passed = results.filter(Boolean).length;
console.log(`\n${passed} passed, ${results.length - passed} failed`);
process.exit(passed === results.length ? 0 : 1);
