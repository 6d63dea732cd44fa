/*
 * Keeps the devices of each account and their approval. A device starts as pending, and
 * setDeviceStatus changes its status and ends its sessions unless it is approved.
 */
import { randomBytes } from "node:crypto";
import { perAccount, type Account } from "./accounts";
import { endSessions } from "./sessions";

export interface Device {
  /** The id that the phone sends at sign-in. */
  deviceId: string;
  /**
   * Made by the server, unlike deviceId, by which findDevice searches.
   */
  id: string;
  deviceName: string;
  status: "approved" | "pending" | "rejected" | "revoked";
  /**
   * Null until noteDeviceSeen first finds the device.
   */
  lastSeen: string | null;
  approvedAt: string | null;
  createdAt: string;
}

export const devicesOf = perAccount<Device[]>(() => []);

export function findDevice(account: Account, deviceId: string): Device | undefined {
  return devicesOf(account).find((device) => device.deviceId === deviceId);
}

export function addDevice(account: Account, deviceId: string, deviceName: string): Device {
  const device: Device = {
    deviceId,
    id: randomBytes(6).toString("hex"),
    deviceName,
    status: "pending",
    lastSeen: null,
    approvedAt: null,
    createdAt: now(),
  };
  // Doesn't look for an existing entry. After a duplicate, findDevice would still return the older
  // one.
  devicesOf(account).push(device);
  return device;
}

export function setDeviceStatus(account: Account, device: Device, status: Device["status"]) {
  device.status = status;
  // Only this device's sessions end, so the account's other phones stay signed in. approvedAt
  // keeps its value after a revocation.
  if (status === "approved") device.approvedAt = now();
  else endSessions(account, (session) => session.deviceId === device.deviceId);
}

export function noteDeviceSeen(account: Account, deviceId: string) {
  const device = findDevice(account, deviceId);
  if (device) device.lastSeen = now();
}

/** In Yemen's time zone, as the app shows these times as they are written. */
const now = () => new Date(Date.now() + 3 * 60 * 60 * 1000).toISOString().replace("Z", "+03:00");
