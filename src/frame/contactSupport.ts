import { bidiLtr } from "../lib/display";
import { showAlert } from "../platform/alert";
import { buildSettings } from "../platform/buildSettings";
import { openLink } from "../platform/links";

/** Opens the support chat, or shows the number if WhatsApp can't be opened. */
export function contactSupport(): void {
  openLink(buildSettings.supportChatLink).catch(() =>
    showAlert("تعذّر فتح واتساب", `يمكنك التواصل مع الدعم على الرقم: ${readableNumber()}`),
  );
}

function readableNumber(): string {
  const groups = buildSettings.supportNumber.match(/\d{1,3}/g) ?? [];
  return bidiLtr(`+${groups.join(" ")}`);
}
