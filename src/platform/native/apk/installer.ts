import { startActivityAsync, type IntentLauncherParams } from "expo-intent-launcher";
import { isForeground, onBackground } from "../../appState";

type Page = readonly [action: string, params?: IntentLauncherParams];

const GRANT_READ_ACCESS = 1;

/** Resolves once the page covers the app: `startActivityAsync` itself only resolves when the agent returns. */
async function open([action, params]: Page): Promise<boolean> {
  // Android silently ignores what an app in the background opens, and expo-intent-launcher would wait for it forever.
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
    // Some phones up to Android 9 only know this action.
    ["android.intent.action.INSTALL_PACKAGE", file],
  ]);
}

export function openInstallPermission(applicationId: string): Promise<boolean> {
  return openFirst([
    ["android.settings.MANAGE_UNKNOWN_APP_SOURCES", { data: `package:${applicationId}` }],
    // Up to Android 7, there is one permission for all apps.
    ["android.settings.SECURITY_SETTINGS"],
  ]);
}
