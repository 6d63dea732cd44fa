import type { ExpoConfig } from "expo/config";
import { withAndroidManifest, type ConfigPlugin } from "expo/config-plugins";

const isSandboxBuild = process.env.EXPO_PUBLIC_SANDBOX === "1";

/** The app lays its rows out from the right itself; Android must not mirror them a second time. */
const withoutAutomaticMirroring: ConfigPlugin = (config) =>
  withAndroidManifest(config, (manifest) => {
    const application = manifest.modResults.manifest.application?.[0];
    if (application) application.$["android:supportsRtl"] = "false";
    return manifest;
  });

const config: ExpoConfig = {
  name: "Sarvo",
  slug: "sarvo",
  scheme: "sarvo",
  version: "1.0.0",
  orientation: "portrait",
  runtimeVersion: "sv57-native-5",
  updates: {
    url: process.env.SARVO_UPDATES_URL,
    enabled: Boolean(process.env.SARVO_UPDATES_URL),
    // The app itself decides which update is fetched and when it runs.
    checkAutomatically: "NEVER",
    codeSigningCertificate: process.env.SARVO_UPDATES_CERTIFICATE,
    ...(process.env.SARVO_UPDATES_CERTIFICATE && {
      codeSigningMetadata: { keyid: "main", alg: "rsa-v1_5-sha256" },
    }),
  },
  icon: "./assets/icon.png",
  backgroundColor: "#0B1020",
  platforms: ["android", "web"],
  android: {
    package: process.env.EXPO_PUBLIC_APPLICATION_ID || "com.sarvo.agent",
    versionCode: 1,
    allowBackup: false,
    // Without this file of the Firebase project the phone gets no push token.
    googleServicesFile: process.env.SARVO_GOOGLE_SERVICES_FILE,
    // Packages ask for these; the app only reads contacts and records nothing.
    blockedPermissions: ["android.permission.WRITE_CONTACTS", "android.permission.RECORD_AUDIO"],
    adaptiveIcon: { foregroundImage: "./assets/icon.png", backgroundColor: "#0B1020" },
  },
  web: { bundler: "metro", output: "single" },
  plugins: [
    "expo-asset",
    "expo-font",
    "expo-sqlite",
    "expo-secure-store",
    "expo-local-authentication",
    ["expo-notifications", { defaultChannel: "default" }],
    "expo-contacts",
    "expo-image-picker",
    ["expo-build-properties", { android: { usesCleartextTraffic: isSandboxBuild } }],
  ],
  experiments: { reactCompiler: true },
};

export default withoutAutomaticMirroring(config);
