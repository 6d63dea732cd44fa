/*
 * Collects facts about the phone and the installed app once, when the module loads; only the
 * Android ID is read at each call. An unknown list of processor types becomes empty.
 */
import * as Application from "expo-application";
import * as Device from "expo-device";
import type { DeviceInfo, InstalledPackage } from "./deviceTypes";

export type { DeviceInfo, InstalledPackage } from "./deviceTypes";

export const deviceInfo: DeviceInfo = {
  isDevice: Device.isDevice,
  deviceName: Device.deviceName,
  manufacturer: Device.manufacturer,
  brand: Device.brand,
  modelName: Device.modelName,
  osName: Device.osName,
  osVersion: Device.osVersion,
  supportedAbis: Device.supportedCpuArchitectures ?? [],
};

/** Stays the same until the phone is reset. */
export function getAndroidId(): string | null {
  // An empty ID becomes null, so callers have one case to check.
  return Application.getAndroidId() || null;
}

export const installedPackage: InstalledPackage = {
  buildNumber: Application.nativeBuildVersion,
  version: Application.nativeApplicationVersion,
  applicationId: Application.applicationId,
};
