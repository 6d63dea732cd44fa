import { element } from "./elements";

const STYLE = `
  position: fixed; top: 12px; left: 50%; transform: translateX(-50%); z-index: 2147483000; box-sizing: border-box;
  width: min(94vw, 400px); padding: 12px 16px; direction: rtl; text-align: right; white-space: pre-line; cursor: pointer;
  color: #F7F8FC; background: #1A2137; border: 1px solid rgba(183, 194, 222, 0.22); border-radius: 16px;
  box-shadow: 0 12px 32px rgba(0, 0, 0, 0.4); font: 700 13px/1.7 system-ui, "Segoe UI", Tahoma, sans-serif;`;

const SHOWN_MS = 5000;

export function hideBanner(testId: string): void {
  document.querySelector(`[data-testid="${testId}"]`)?.remove();
}

/** A short note at the top of the page, as the phone's system shows it. A newer one of its kind replaces it. */
export function showBanner(testId: string, textContent: string, onPress?: () => void): void {
  hideBanner(testId);
  const banner = element("button", { type: "button", testId, textContent });
  banner.style.cssText = STYLE;
  // A banner without an action lets clicks through to the page.
  if (!onPress) banner.style.pointerEvents = "none";
  banner.onclick = () => {
    banner.remove();
    onPress?.();
  };
  document.body.append(banner);
  setTimeout(() => banner.remove(), SHOWN_MS);
}
