import { openDialog } from "./web/dialog";
import { changeSandboxSettings } from "./web/sandboxControls";

const OPENED_BY_BROWSER = ["https:", "http:", "tel:", "sms:", "mailto:"];

export async function canOpenLink(url: string): Promise<boolean> {
  return OPENED_BY_BROWSER.some((scheme) => url.toLowerCase().startsWith(scheme));
}

/** Rejects when the browser has no page or program for the address. */
export async function openLink(url: string): Promise<void> {
  if (!(await canOpenLink(url))) throw new Error("The browser cannot open this kind of link.");
  window.open(url, "_blank", "noopener");
}

/** Stands in for the phone's settings of the app. Ends when they are closed. */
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

/** The page's own address counts as a link once it says more than where the app lives. */
export async function getLaunchLink(): Promise<string | null> {
  return location.search || location.hash ? takeAddress() : null;
}

/** Told once: a reload opens the app, not the link again. */
function takeAddress(): string {
  const link = location.href;
  history.replaceState(history.state, "", location.pathname);
  return link;
}

export function onLink(listener: (url: string) => void): () => void {
  const tellAddress = (event: PopStateEvent) => {
    // Only a link leads to an entry without a state; the back button comes past older addresses again.
    if (event.state === null && location.hash) listener(takeAddress());
  };
  window.addEventListener("popstate", tellAddress);
  return () => window.removeEventListener("popstate", tellAddress);
}
