// Kills the server that startSandbox.js left in globalThis, if any.
module.exports = async function stopSandbox() {
  globalThis.sandboxServer?.kill();
};
