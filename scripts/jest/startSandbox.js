const { spawn } = require("node:child_process");
const { createInterface } = require("node:readline");

/** Starts one sandbox server for the whole run, on a free port, and tells the tests its address. */
module.exports = async function startSandbox() {
  const server = spawn(process.execPath, ["--import", "tsx", "sandbox/main.ts"], {
    env: { ...process.env, PORT: "0" },
    stdio: ["ignore", "pipe", "inherit"],
  });
  globalThis.sandboxServer = server;
  process.env.EXPO_PUBLIC_WORKER_URL = await new Promise((resolve, reject) => {
    server.once("exit", (code) => reject(new Error(`The sandbox server ended with code ${code}.`)));
    createInterface({ input: server.stdout }).on("line", (line) => {
      const address = /http:\/\/127\.0\.0\.1:\d+/.exec(line);
      if (address) resolve(address[0]);
    });
  });
  process.env.EXPO_PUBLIC_SANDBOX = "1";
};
