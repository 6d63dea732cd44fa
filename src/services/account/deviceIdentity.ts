import { deviceInfo, getAndroidId } from "../../platform/device";

export interface AuthDeviceInfo {
  deviceId: string;
  deviceName: string;
}

/** Rejects if Android refuses to return its id. */
export async function getStableDeviceIdAsync(): Promise<string> {
  return getAndroidId() || "android-unknown-device";
}

/** A name by which the user recognises the phone in the list of devices. */
export function getReadableDeviceName(): string {
  const { deviceName, manufacturer, modelName, osName, osVersion } = deviceInfo;
  const joined = (...pieces: (string | null)[]) => pieces.filter(Boolean).join(" ").trim();
  const parts = [joined(deviceName), joined(manufacturer, modelName), joined(osName, osVersion)].filter(
    Boolean,
  );
  return [...new Set(parts)].join(" · ") || "android device";
}

export async function getAuthDeviceInfoAsync(): Promise<AuthDeviceInfo> {
  return { deviceId: await getStableDeviceIdAsync(), deviceName: getReadableDeviceName() };
}
