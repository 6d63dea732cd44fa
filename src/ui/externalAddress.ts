import { webAddress } from "../lib/addresses";
import { canOpenLink, openLink } from "../platform/links";

const MAX_LENGTH = 2048;

/** The address as the URL standard writes it, or null if the app doesn't open such addresses. */
export function normalizeExternalHttpUrl(value: unknown): string | null {
  return webAddress(value, MAX_LENGTH, ["http:", "https:"]) || null;
}

/** Returns false if the address isn't allowed or no app can open it. Throws if opening it fails. */
export async function openExternalHttpUrl(value: unknown): Promise<boolean> {
  const address = normalizeExternalHttpUrl(value);
  if (!address || !(await canOpenLink(address).catch(() => false))) return false;
  await openLink(address);
  return true;
}
