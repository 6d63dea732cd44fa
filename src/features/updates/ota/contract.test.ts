/*
 * Ties the build configuration to the contract that the running app uses, and checks when the
 * configuration enables updates.
 */
import buildConfig from "../../../../app.config";
import { OTA_CONTRACT } from "./contract";

it("the APK and its updates have the same runtime version, and expo-updates downloads none by itself", () => {
  expect(buildConfig.runtimeVersion).toBe(OTA_CONTRACT.runtimeVersion);
  expect(buildConfig.updates).toMatchObject({
    checkAutomatically: "NEVER",
    requestHeaders: { [`sarvo-scripts-${buildConfig.android?.versionCode}`]: "package" },
  });
});

it.each([
  ["https://updates.example.com", undefined, false],
  [undefined, "./certificate.pem", false],
  ["https://updates.example.com", "./certificate.pem", true],
])("with the address %s and the certificate %s, updates are enabled: %s", (url, certificate, isEnabled) => {
  const environment = { ...process.env };
  if (url) process.env.SARVO_UPDATES_URL = url;
  if (certificate) process.env.SARVO_UPDATES_CERTIFICATE = certificate;
  // Loads the configuration afresh, so that it is evaluated with the variables set above and not
  // taken from the import at the top.
  jest.isolateModules(() => {
    const { default: config } = jest.requireActual<{ default: typeof buildConfig }>("../../../../app.config");
    expect(config.updates?.enabled).toBe(isEnabled);
  });
  // Puts the copy back, so that no case inherits an address or a certificate.
  process.env = environment;
});
