export interface DeviceAuthenticationOptions {
  promptMessage: string;
  cancelLabel: string;
  fallbackLabel?: string;
  disableDeviceFallback?: boolean;
  /** False if a recognised face is enough, without a press to confirm it. */
  requireConfirmation?: boolean;
}

export interface DeviceAuthenticationResult {
  success: boolean;
  /** "user_cancel", "not_enrolled" (no screen lock is set), "passcode_not_set", "lockout" and others. */
  error?: string;
}
