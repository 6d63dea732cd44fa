const { TestEnvironment } = require("jest-environment-jsdom");

// Exit at once when a worker has nothing left to do: clearing its memory can take longer than jest waits for it.
process.once("beforeExit", () => process.exit());

/** A browser page that keeps Node's own network, crypto and stream classes, so that tests talk real HTTP. */
module.exports = class BrowserWithNodeNetwork extends TestEnvironment {
  constructor(config, context) {
    super(config, context);
    const shared = [
      "fetch",
      "Request",
      "Response",
      "Headers",
      "FormData",
      "Blob",
      "File",
      "AbortController",
      "AbortSignal",
      "ReadableStream",
      "TextEncoder",
      "TextDecoder",
      "structuredClone",
      "Uint8Array",
      "ArrayBuffer",
    ];
    for (const name of shared) this.global[name] = globalThis[name];
    Object.defineProperty(this.global, "crypto", { value: globalThis.crypto, configurable: true });
  }
};
