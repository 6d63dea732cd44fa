import { authenticateAsync } from "expo-local-authentication";
import type { DeviceAuthenticationOptions, DeviceAuthenticationResult } from "./deviceAuthTypes";
import { duringOutsideDialog } from "./outsideDialogs";

/** Asks for the fingerprint, the face or the phone's own screen lock. */
export function authenticateDevice(
  options: DeviceAuthenticationOptions,
): Promise<DeviceAuthenticationResult> {
  return duringOutsideDialog(authenticateAsync(options));
}
