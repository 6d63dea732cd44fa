import { generateSecureRandomHexAsync } from "../../../services/session/secureSessionBridge";

/** Returns a new UUID of version 4, the idempotency key of a purchase. */
export async function pointsRequestId(): Promise<string> {
  const hex = await generateSecureRandomHexAsync(16);
  const variant = ((parseInt(hex.charAt(16), 16) & 0x3) | 0x8).toString(16);
  return [
    hex.slice(0, 8),
    hex.slice(8, 12),
    `4${hex.slice(13, 16)}`,
    `${variant}${hex.slice(17, 20)}`,
    hex.slice(20, 32),
  ].join("-");
}
