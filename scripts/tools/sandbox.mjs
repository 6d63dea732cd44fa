import { spawn } from "node:child_process";
import { createInterface } from "node:readline";
import { projectFolder } from "./run.mjs";

/**
 * Starts the sandbox server on the port; 0 means any free port. Resolves when the server is ready. A watched one restarts
 * after each change of its code, with empty state.
 */
export function startSandbox(port, { isWatched = false } = {}) {
  const watch = isWatched ? ["--watch", "--watch-preserve-output"] : [];
  const server = spawn(process.execPath, [...watch, "--import", "tsx", "sandbox/main.ts"], {
    cwd: projectFolder,
    env: { ...process.env, PORT: String(port) },
    stdio: ["ignore", "pipe", "inherit"],
  });
  return new Promise((resolve, reject) => {
    server.once("exit", (code) => reject(new Error(`The sandbox server ended with code ${code}.`)));
    createInterface({ input: server.stdout }).on("line", (line) => {
      const address = /http:\/\/127\.0\.0\.1:\d+/.exec(line)?.[0];
      if (address) resolve({ server, address });
      // Node goes on watching a program that has failed.
      if (line.startsWith("Failed running")) {
        server.kill();
        reject(new Error("The sandbox server didn't start."));
      }
    });
  });
}

/** For a command of its own: starts the sandbox on the port that `PORT` names, and ends it with the command. */
export async function serveSandbox(command, options) {
  const { server, address } = await startSandbox(process.env.PORT ?? 8787, options).catch((error) => {
    console.error(`${error.message} If its port is taken, choose another: PORT=8800 npm ${command}`);
    process.exit(1);
  });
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
