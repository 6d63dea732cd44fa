import { createLatestOnly } from "../../../lib/latestOnly";
import { isForeground, nextForeground } from "../../../platform/appState";

/**
 * Shows a text that disappears by itself, but not before the user could read it. A newer one replaces it and stays for the
 * full time.
 */
export function createPassingNotice(show: (text: string) => void, forMs: number) {
  const notices = createLatestOnly();
  return (text: string): void => {
    const isNewest = notices.start();
    const hideLater = () => setTimeout(() => isNewest() && show(""), forMs);
    show(text);
    if (isForeground()) hideLater();
    else void nextForeground().then(hideLater);
  };
}
