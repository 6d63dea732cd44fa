/*
 * Holds the build configuration against OTA_CONTRACT, so that a runtime version changed on one
 * side only fails.
 */
import buildConfig from "../../../../app.config";
import { OTA_CONTRACT } from "./contract";

it("the package is built for the scripts that it will fetch, and fetches none by itself", () => {
  expect(buildConfig.runtimeVersion).toBe(OTA_CONTRACT.runtimeVersion);
  expect(buildConfig.updates?.checkAutomatically).toBe("NEVER");
});
