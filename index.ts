import { registerRootComponent } from "expo";
import { startApp } from "./src/platform/startApp";

// Loaded inside, so that scripts which break the app don't also break the way back from them.
registerRootComponent(
  // eslint-disable-next-line @typescript-eslint/no-require-imports
  startApp(() => (require("./src/app/App") as typeof import("./src/app/App")).App),
);
