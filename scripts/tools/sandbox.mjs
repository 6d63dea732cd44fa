import { spawn } from "node:child_process";
import { createServer } from "node:net";
import { createInterface } from "node:readline";
import { projectFolder } from "./run.mjs";

const ONCE = ["--import", "tsx"];
/** Restarts the server after each change of its code, with empty state. */
const WATCHED = ["node_modules/tsx/dist/cli.mjs", "watch", "--clear-screen=false"];

/** Starts the sandbox server on the port; 0 means any free port. Resolves when the server is ready. */
export function startSandbox(port, { isWatched = false } = {}) {
  const server = spawn(process.execPath, [...(isWatched ? WATCHED : ONCE), "sandbox/main.ts"], {
    cwd: projectFolder,
    env: { ...process.env, PORT: String(port) },
    stdio: ["ignore", "pipe", "inherit"],
  });
  return new Promise((resolve, reject) => {
    server.once("exit", (code) => reject(new Error(`The sandbox server ended with code ${code}.`)));
    createInterface({ input: server.stdout }).on("line", (line) => {
      const address = /http:\/\/127\.0\.0\.1:\d+/.exec(line)?.[0];
      if (address) resolve({ server, address });
      else console.log(line);
    });
  });
}

const isFree = (port) =>
  new Promise((resolve) => {
    const server = createServer();
    server.once("error", () => resolve(false));
    server.listen(port, "127.0.0.1", () => server.close(() => resolve(true)));
  });

/** For a command of its own: starts the sandbox on the port that `PORT` names, and ends it with the command. */
export async function serveSandbox(command, options) {
  const port = process.env.PORT ?? 8787;
  if (!(await isFree(port))) {
    console.error(`Port ${port} is taken. Choose another: PORT=8800 npm ${command}`);
    process.exit(1);
  }
  const { server, address } = await startSandbox(port, options);
  server.on("exit", (code) => process.exit(code ?? 0));
  endWithCommand(server);
  return address;
}

/** Ends the child when this process ends. */
export function endWithCommand(child) {
  process.on("exit", () => child.kill());
  for (const signal of ["SIGINT", "SIGTERM"]) process.on(signal, () => process.exit());
}

export function printAddresses(app, sandbox) {
  console.log(`
  Sarvo:       ${app}
  Demo login:  771234567  /  sarvo1234
  Switches:    ${sandbox}/sandbox
`);
}
