import { spawn } from "node:child_process";
import { installPackages } from "./tools/packages.mjs";
import { projectFolder, quietExpo } from "./tools/run.mjs";
import { endWithCommand, printAddresses, serveSandbox } from "./tools/sandbox.mjs";

// Serves the sandbox and the browser app. Changes of the code are seen at once.
await installPackages();

const sandbox = await serveSandbox("run dev", { isWatched: true });
const port = Number(new URL(sandbox).port) + 1;
const app = `http://localhost:${port}`;

// Through npx, Expo would go on after the end of this command.
const expo = spawn(
  process.execPath,
  ["node_modules/expo/bin/cli", "start", "--web", "--port", String(port)],
  {
    cwd: projectFolder,
    // With `CI`, Expo doesn't watch the code.
    env: { ...process.env, ...quietExpo, CI: "0", EXPO_PUBLIC_SANDBOX: "1", EXPO_PUBLIC_WORKER_URL: sandbox },
    stdio: ["ignore", "pipe", "inherit"],
  },
);
expo.on("exit", (code) => process.exit(code ?? 0));
endWithCommand(expo);
expo.stdout.on("data", (output) => {
  process.stdout.write(output);
  if (String(output).includes("Waiting on")) printAddresses(app, sandbox);
});
