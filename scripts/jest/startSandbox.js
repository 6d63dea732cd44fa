/** Starts one sandbox server for the whole run, on a free port, and tells the tests its address. */
module.exports = async function startSandboxForTests() {
  const { startSandbox } = await import("../tools/sandbox.mjs");
  const { server, address } = await startSandbox(0);
  globalThis.sandboxServer = server;
  process.env.EXPO_PUBLIC_WORKER_URL = address;
  process.env.EXPO_PUBLIC_SANDBOX = "1";
};
