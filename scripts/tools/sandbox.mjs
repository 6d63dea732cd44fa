import { spawn } from "node:child_process";
import { createInterface } from "node:readline";
import { projectFolder } from "./run.mjs";

/** Starts the sandbox server on the port; 0 means any free port. Resolves when the server is ready. */
export function startSandbox(port) {
  const server = spawn(process.execPath, ["--import", "tsx", "sandbox/main.ts"], {
    cwd: projectFolder,
    env: { ...process.env, PORT: String(port) },
    stdio: ["ignore", "pipe", "inherit"],
  });
  return new Promise((resolve, reject) => {
    server.once("exit", (code) => reject(new Error(`The sandbox server ended with code ${code}.`)));
    createInterface({ input: server.stdout }).on("line", (line) => {
      const address = /http:\/\/127\.0\.0\.1:\d+/.exec(line)?.[0];
      if (address) resolve({ server, address });
    });
  });
}
