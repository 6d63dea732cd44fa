import { webAddress } from "../lib/addresses";
import { canOpenLink, openLink } from "../platform/links";

const MAX_LENGTH = 2048;

/** The address as the URL standard writes it, or null when the app will not open it. */
export function normalizeExternalHttpUrl(value: unknown): string | null {
  return webAddress(value, MAX_LENGTH, ["http:", "https:"]) || null;
}

/** False when the address is refused or nothing on the phone opens it. A failure while opening is thrown. */
export async function openExternalHttpUrl(value: unknown): Promise<boolean> {
  const address = normalizeExternalHttpUrl(value);
  if (!address || !(await canOpenLink(address).catch(() => false))) return false;
  await openLink(address);
  return true;
}
