const { TestEnvironment } = require("jest-environment-jsdom");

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
