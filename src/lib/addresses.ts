import { text } from "./text";

/** The address as the URL standard writes it; "" if it is invalid, too long or has none of the protocols. */
export function webAddress(value: unknown, maxLength: number, protocols: readonly string[]): string {
  const address = text(value);
  if (!address || address.length > maxLength) return "";
  try {
    const url = new URL(address);
    return protocols.includes(url.protocol) ? url.href : "";
  } catch {
    return "";
  }
}
