/*
 * Lists an account's devices and changes their status. Single changes go through one function that
 * checks the device's present status before it writes the new one. The bulk revokes share another
 * function and differ in the test that picks devices.
 */
import type { Call, Endpoints } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import { devicesOf, setDeviceStatus, type Device } from "../state/devices";

export const deviceEndpoints: Endpoints = {
  "GET /api/auth/devices": ({ account, session }) =>
    done({
      devices: devicesOf(account).map(({ deviceId, ...device }) => ({
        ...device,
        current: deviceId === session.deviceId,
      })),
    }),

  "POST /api/auth/devices/approve": (call) => decide(call, "approved", "pending"),
  "POST /api/auth/devices/reject": (call) => decide(call, "rejected", "pending"),
  "POST /api/auth/devices/revoke": (call) => decide(call, "revoked", "approved"),
  "POST /api/auth/devices/revoke-others": (call) =>
    revoke(call, ({ deviceId }) => deviceId !== call.session.deviceId),
  "POST /api/auth/devices/revoke-all": (call) => revoke(call, () => true),
};

function decide({ account, body }: Call, status: Device["status"], from: Device["status"]): Reply {
  // The request's device_id is matched against id. The separate deviceId identifies the session's
  // own device and is taken out of the list's answer.
  const device = devicesOf(account).find(({ id }) => id === body.device_id);
  if (!device) refuse("هذا الجهاز غير موجود.");
  if (device.status !== from) refuse("تغيّرت حالة هذا الجهاز. حدّث القائمة.");
  setDeviceStatus(account, device, status);
  return done();
}

function revoke({ account }: Call, isMeant: (device: Device) => boolean): Reply {
  for (const device of devicesOf(account)) {
    // Pending and rejected devices are skipped, and having nothing to revoke still counts as
    // success.
    if (device.status === "approved" && isMeant(device)) setDeviceStatus(account, device, "revoked");
  }
  return done();
}
