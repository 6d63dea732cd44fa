import { pageOrigin } from "./pageOrigin";

const sandbox = process.env.EXPO_PUBLIC_SANDBOX === "1";
const workerUrl = process.env.EXPO_PUBLIC_WORKER_URL || pageOrigin || "https://api.sarvo.example";
const supportNumber = process.env.EXPO_PUBLIC_SUPPORT_NUMBER || "967700000000";

/** Fixed when the app is built. The values after "||" are placeholders for settings that are missing. */
export const buildSettings = {
  workerUrl,
  clientId: process.env.EXPO_PUBLIC_CLIENT_ID || "sarvo-android",
  pushProjectId: process.env.EXPO_PUBLIC_PUSH_PROJECT_ID || "00000000-0000-0000-0000-000000000000",
  pushPlatform: process.env.EXPO_PUBLIC_PUSH_PLATFORM || "expo",
  /** International digits without "+". */
  supportNumber,
  supportChatLink: process.env.EXPO_PUBLIC_SUPPORT_CHAT_LINK || `https://wa.me/${supportNumber}`,
  contentServerUrl:
    process.env.EXPO_PUBLIC_CONTENT_SERVER_URL ||
    (sandbox ? workerUrl : pageOrigin || "https://content.sarvo.example"),
  /** The payment gateway's page for top-ups, opened with a "token". If empty, no wallet can be topped up on a phone. */
  checkoutPage: process.env.EXPO_PUBLIC_CHECKOUT_PAGE || (sandbox ? `${workerUrl}/sandbox/checkout` : ""),
  applicationId: process.env.EXPO_PUBLIC_APPLICATION_ID || "com.sarvo.agent",
  /** SHA-256 of the certificate that the APKs are signed with, as keytool prints it. */
  signerFingerprint: (process.env.EXPO_PUBLIC_SIGNER_FINGERPRINT || "").replaceAll(":", "").toLowerCase(),
  /** The version of the native code that this JavaScript bundle needs. Must be the same in app.config.ts. */
  runtimeVersion: "sv57-native-5",
  sandbox,
};

const LOOPBACK_HOST = /^(localhost|127(\.\d{1,3}){3}|\[::1\])$/;

/** Whether the app may connect to the address: https, and in sandbox builds also http to the same machine. */
export function acceptsAddress(address: string): boolean {
  try {
    const { protocol, hostname } = new URL(address);
    return (
      protocol === "https:" || (buildSettings.sandbox && protocol === "http:" && LOOPBACK_HOST.test(hostname))
    );
  } catch {
    return false;
  }
}
