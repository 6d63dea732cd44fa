import { openDialog } from "./web/dialog";
import { changeSandboxSettings } from "./web/sandboxControls";

const OPENED_BY_BROWSER = ["https:", "http:", "tel:", "sms:", "mailto:"];

export async function canOpenLink(url: string): Promise<boolean> {
  return OPENED_BY_BROWSER.some((scheme) => url.toLowerCase().startsWith(scheme));
}

/** Rejects if the browser can't open such an address. */
export async function openLink(url: string): Promise<void> {
  if (!(await canOpenLink(url))) throw new Error("The browser cannot open this kind of link.");
  window.open(url, "_blank", "noopener");
}

/** Replaces the phone's settings of the app by a dialog. Resolves when it is closed. */
export function openAppSettings(): Promise<void> {
  return new Promise((resolve) => {
    const allow = () => {
      changeSandboxSettings({
        cameraPermission: "granted",
        contactsPermission: "granted",
        notificationPermission: "granted",
      });
      resolve();
    };
    openDialog({
      title: "إعدادات الهاتف",
      message: "أذونات تطبيق Sarvo",
      buttons: [
        { text: "السماح بكل الأذونات", onPress: allow },
        { text: "رجوع", style: "cancel", onPress: resolve },
      ],
      onDismiss: resolve,
    });
  });
}

/** The page's own address counts as a link if it has a query or a hash. */
export async function getLaunchLink(): Promise<string | null> {
  return location.search || location.hash ? takeAddress() : null;
}

/** Returns the link and removes it from the address bar, so that a reload doesn't open it again. */
function takeAddress(): string {
  const link = location.href;
  history.replaceState(history.state, "", location.pathname);
  return link;
}

export function onLink(listener: (url: string) => void): () => void {
  const reportAddress = (event: PopStateEvent) => {
    // Only a new link creates an entry without a state. The back button returns to older addresses, which don't count.
    if (event.state === null && location.hash) listener(takeAddress());
  };
  window.addEventListener("popstate", reportAddress);
  return () => window.removeEventListener("popstate", reportAddress);
}
