import { installPackages } from "./tools/packages.mjs";
import { startSandbox } from "./tools/sandbox.mjs";
import { buildWebApp } from "./tools/webApp.mjs";

await installPackages();
await buildWebApp();

const { server, address } = await startSandbox(process.env.PORT ?? 8787).catch((error) => {
  console.error(`${error.message} If its port is taken, choose another: PORT=8788 npm start`);
  process.exit(1);
});
console.log(`
  Sarvo:       ${address}
  Demo login:  771234567  /  sarvo1234
  Switches:    ${address}/sandbox
`);
server.on("exit", (code) => process.exit(code ?? 0));
for (const signal of ["SIGINT", "SIGTERM"]) process.on(signal, () => server.kill(signal));
