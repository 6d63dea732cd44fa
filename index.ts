import { registerRootComponent } from "expo";
import { startApp } from "./src/platform/startApp";

// The app is loaded inside `startApp`, so that an update that breaks the app can still be rolled back.
registerRootComponent(
  // eslint-disable-next-line @typescript-eslint/no-require-imports
  startApp(() => (require("./src/app/App") as typeof import("./src/app/App")).App),
);
