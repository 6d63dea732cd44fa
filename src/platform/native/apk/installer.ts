import { startActivityAsync, type IntentLauncherParams } from "expo-intent-launcher";
import { isForeground, onBackground } from "../../appState";

type Page = readonly [action: string, params?: IntentLauncherParams];

const GRANT_READ_ACCESS = 1;

/** Resolves once the page covers the app: `startActivityAsync` answers only when the agent comes back from it. */
async function open([action, params]: Page): Promise<boolean> {
  // Android drops in silence what a covered app opens, and the package would wait for it for ever.
  if (!isForeground()) throw new Error("APP_NOT_IN_FRONT");
  return new Promise((resolve) => {
    const settle = (isOpen: boolean) => {
      stopListening();
      resolve(isOpen);
    };
    const stopListening = onBackground(() => settle(true));
    startActivityAsync(action, params).then(
      () => settle(true),
      () => settle(false),
    );
  });
}

async function openFirst(pages: readonly Page[]): Promise<boolean> {
  for (const page of pages) {
    if (await open(page)) return true;
  }
  return false;
}

export function openInstaller(contentUri: string): Promise<boolean> {
  const file = {
    data: contentUri,
    type: "application/vnd.android.package-archive",
    flags: GRANT_READ_ACCESS,
  };
  return openFirst([
    ["android.intent.action.VIEW", file],
    // All that some phones up to Android 9 know.
    ["android.intent.action.INSTALL_PACKAGE", file],
  ]);
}

export function openInstallPermission(applicationId: string): Promise<boolean> {
  return openFirst([
    ["android.settings.MANAGE_UNKNOWN_APP_SOURCES", { data: `package:${applicationId}` }],
    // Up to Android 7 the permission is one for all apps.
    ["android.settings.SECURITY_SETTINGS"],
  ]);
}
