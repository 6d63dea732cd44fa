/**
 * Describes the device and the installed app for both the phone's and the browser's code; null
 * means unknown.
 */
export interface DeviceInfo {
  /** False on an emulator. */
  isDevice: boolean;
  deviceName: string | null;
  manufacturer: string | null;
  brand: string | null;
  modelName: string | null;
  osName: string | null;
  osVersion: string | null;
  supportedAbis: string[];
}

export interface InstalledPackage {
  buildNumber: string | null;
  version: string | null;
  applicationId: string | null;
}
