import buildConfig from "../../../../app.config";
import { OTA_CONTRACT } from "./contract";

it("the package is built for the scripts that it will fetch, and fetches none by itself", () => {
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
])("with the source %s and the certificate %s it fetches scripts: %s", (url, certificate, isEnabled) => {
  const environment = { ...process.env };
  if (url) process.env.SARVO_UPDATES_URL = url;
  if (certificate) process.env.SARVO_UPDATES_CERTIFICATE = certificate;
  jest.isolateModules(() => {
    const { default: config } = jest.requireActual<{ default: typeof buildConfig }>("../../../../app.config");
    expect(config.updates?.enabled).toBe(isEnabled);
  });
  process.env = environment;
});
