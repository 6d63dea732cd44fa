/*
 * Describes the browser as if it were a phone, with null for what a page can't tell. The ID is
 * created at the first call and then kept in `localStorage`.
 */
import { bytesToHex } from "@noble/hashes/utils.js";
import { buildSettings } from "./buildSettings";
import type { DeviceInfo, InstalledPackage } from "./deviceTypes";
import { randomBytes } from "./randomBytes";

export type { DeviceInfo, InstalledPackage } from "./deviceTypes";

export const deviceInfo: DeviceInfo = {
  isDevice: true,
  deviceName: "متصفح الويب",
  manufacturer: null,
  brand: null,
  modelName: null,
  osName: navigator.platform || null,
  osVersion: null,
  supportedAbis: [],
};

/**
 * With another key, every browser would count as a new device.
 */
const ID_KEY = "sarvo-device-id";

/** Each browser is a device of its own until its data is cleared. */
export function getAndroidId(): string | null {
  // Eight bytes give 16 hex digits.
  const id = localStorage.getItem(ID_KEY) ?? bytesToHex(randomBytes(8));
  localStorage.setItem(ID_KEY, id);
  return id;
}

export const installedPackage: InstalledPackage = {
  buildNumber: "1",
  version: "1.0.0",
  applicationId: buildSettings.applicationId,
};
