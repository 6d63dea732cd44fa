/*
 * Prepares the packages and the browser app, then serves app and sandbox from one address.
 */
import { installPackages } from "./tools/packages.mjs";
import { printAddresses, serveSandbox } from "./tools/sandbox.mjs";
import { buildWebApp } from "./tools/webApp.mjs";

await installPackages();
await buildWebApp();

const address = await serveSandbox("start");
printAddresses(address, address);
