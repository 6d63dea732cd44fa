import { spawn } from "node:child_process";
import { installPackages } from "./tools/packages.mjs";
import { projectFolder } from "./tools/run.mjs";
import { buildWebApp } from "./tools/webApp.mjs";

await installPackages();
await buildWebApp();

const port = process.env.PORT ?? "8787";
console.log(`
  Sarvo:       http://127.0.0.1:${port}
  Demo login:  771234567  /  sarvo1234
  Switches:    http://127.0.0.1:${port}/sandbox
`);
const server = spawn(process.execPath, ["--import", "tsx", "sandbox/main.ts"], {
  cwd: projectFolder,
  env: { ...process.env, PORT: port },
  stdio: "inherit",
});
server.on("exit", (code) => process.exit(code ?? 0));
for (const signal of ["SIGINT", "SIGTERM"]) process.on(signal, () => server.kill(signal));
