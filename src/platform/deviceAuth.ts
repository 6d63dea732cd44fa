import { authenticateAsync } from "expo-local-authentication";
import type { DeviceAuthenticationOptions, DeviceAuthenticationResult } from "./deviceAuthTypes";
import { duringOwnDialog } from "./ownDialogs";

/** Asks for the fingerprint, the face or the phone's own screen lock. */
export function authenticateDevice(
  options: DeviceAuthenticationOptions,
): Promise<DeviceAuthenticationResult> {
  return duringOwnDialog(authenticateAsync(options));
}
