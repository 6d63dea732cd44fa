import { registerRootComponent } from "expo";
import { startScripts } from "./src/platform/startScripts";

// Loaded inside, so that scripts which break the app don't also break the way back from them.
registerRootComponent(
  // eslint-disable-next-line @typescript-eslint/no-require-imports
  startScripts(() => (require("./src/app/App") as typeof import("./src/app/App")).App),
);
