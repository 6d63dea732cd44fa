import { relative, resolve } from "node:path";
import type { ExpoConfig } from "expo/config";
import { withAndroidManifest, type ConfigPlugin } from "expo/config-plugins";

const isSandboxBuild = process.env.EXPO_PUBLIC_SANDBOX === "1";

/** Android replaces the app only with an APK whose version code is the same or higher. */
const versionCode = Number(process.env.SARVO_VERSION_CODE || 1);

const updatesUrl = process.env.SARVO_UPDATES_URL;
const updatesCertificate = process.env.SARVO_UPDATES_CERTIFICATE;

const PRIMARY = "#7C6CFF";
/** The dark theme's background, with which the app starts. */
const CANVAS = "#070914";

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
    url: updatesUrl,
    // Without a certificate, expo-updates would run unsigned updates.
    enabled: Boolean(updatesUrl && updatesCertificate),
    // The app itself decides which update is fetched and when it runs.
    checkAutomatically: "NEVER",
    // How long a download may receive nothing, in ms. The start never waits that long, as it looks for no update.
    fallbackToCacheTimeout: 30_000,
    // Another value of this header selects a downloaded update. A newer APK ignores what an older one selected.
    requestHeaders: { [`sarvo-scripts-${versionCode}`]: "package" },
    // Expo resolves the path against the project's folder, even if it is absolute.
    codeSigningCertificate: updatesCertificate && relative(__dirname, resolve(__dirname, updatesCertificate)),
    ...(updatesCertificate && {
      codeSigningMetadata: { keyid: "main", alg: "rsa-v1_5-sha256" },
    }),
  },
  icon: "./assets/icon.png",
  backgroundColor: CANVAS,
  primaryColor: PRIMARY,
  platforms: ["android", "web"],
  android: {
    package: process.env.EXPO_PUBLIC_APPLICATION_ID || "com.sarvo.agent",
    versionCode,
    allowBackup: false,
    // Without this file of the Firebase project the phone gets no push token.
    googleServicesFile: process.env.SARVO_GOOGLE_SERVICES_FILE,
    // To install newer versions of the app itself.
    permissions: ["android.permission.REQUEST_INSTALL_PACKAGES"],
    // Libraries request these. The app only reads contacts, and gets files and pictures through Android's own pickers.
    blockedPermissions: [
      "android.permission.MODIFY_AUDIO_SETTINGS",
      "android.permission.READ_EXTERNAL_STORAGE",
      "android.permission.RECEIVE_BOOT_COMPLETED",
      "android.permission.RECORD_AUDIO",
      "android.permission.SYSTEM_ALERT_WINDOW",
      "android.permission.WRITE_CONTACTS",
      "android.permission.WRITE_EXTERNAL_STORAGE",
    ],
    adaptiveIcon: {
      foregroundImage: "./assets/iconForeground.png",
      monochromeImage: "./assets/iconForeground.png",
      backgroundColor: PRIMARY,
    },
  },
  web: { bundler: "metro", output: "single" },
  plugins: [
    "expo-asset",
    "expo-font",
    "expo-sqlite",
    "expo-secure-store",
    "expo-local-authentication",
    ["expo-splash-screen", { image: "./assets/splash.png", imageWidth: 76, backgroundColor: CANVAS }],
    ["expo-notifications", { icon: "./assets/notification.png", color: PRIMARY, defaultChannel: "default" }],
    // The app only uses the camera's picture. Sound isn't needed, and a bar code reader would enlarge the APK.
    ["expo-camera", { recordAudioAndroid: false, barcodeScannerEnabled: false }],
    "expo-contacts",
    "expo-image-picker",
    ["expo-video", { supportsPictureInPicture: true }],
    [
      "expo-build-properties",
      {
        android: {
          usesCleartextTraffic: isSandboxBuild,
          // The architectures of phones. The others are for emulators.
          buildArchs: ["armeabi-v7a", "arm64-v8a"],
        },
      },
    ],
    "./plugins/withIconFont",
    "./plugins/withoutDeadConnections",
    "./plugins/withSteadyActivity",
    "./plugins/withSteadyScrollViews",
    "./plugins/withSystemColors",
    "./plugins/withWholeTexts",
    "./plugins/withReleaseBuild",
    // Must be the last: it stops if the project was generated before.
    "./plugins/withKotlinFiles",
  ],
  experiments: { reactCompiler: true },
};

export default withoutAutomaticMirroring(config);
