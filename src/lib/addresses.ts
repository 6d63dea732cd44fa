import { text } from "./text";

/** The address as the URL standard writes it when it is an https address of at most `maxLength` characters, else "". */
export function httpsAddress(value: unknown, maxLength: number): string {
  const address = text(value);
  if (!address || address.length > maxLength) return "";
  try {
    const url = new URL(address);
    return url.protocol === "https:" ? url.href : "";
  } catch {
    return "";
  }
}
