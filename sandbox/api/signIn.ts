/*
 * Signs accounts in and out and renews their sessions. A login passes two gates, first the
 * password and then the device's approval, and a session is opened only after both. Refresh works
 * without a signed-in account, so it sits with login among the public endpoints and finds its
 * session by the refresh token.
 */
import { text, type Body } from "../http/body";
import type { Endpoints, PublicEndpoints } from "../http/endpoints";
import { done, refuse, SESSION_REJECTED } from "../http/replies";
import { accountByPhone, userRecord, type Account } from "../state/accounts";
import { addDevice, findDevice, setDeviceStatus, type Device } from "../state/devices";
import { endSessions, openSession, renewSession, sessionByRefreshToken, tokensOf } from "../state/sessions";

const DEVICE_WAITS = 22;
const DEVICE_REFUSED = 23;

export const publicSignInEndpoints: PublicEndpoints = {
  "POST /api/auth/login": (body) => {
    const account = accountByPhone(text(body.phone));
    if (!account || account.password !== body.password) refuse("رقم الهاتف أو كلمة المرور غير صحيحة.");
    // Runs after the password check, so a failed login does not register a device.
    const device = deviceAtSignIn(account, body);
    // The RC tells the client whether the device was turned down for good or is still waiting.
    if (device.status === "rejected") refuse("تم رفض اعتماد هذا الجهاز.", { RC: DEVICE_REFUSED });
    if (device.status === "pending") refuse("هذا الجهاز بانتظار موافقة الإدارة.", { RC: DEVICE_WAITS });
    const session = openSession(account, device.deviceId);
    return done({ ...tokensOf(session), user: userRecord(account) });
  },

  "POST /api/auth/refresh": (body) => {
    const refreshToken = text(body.refresh_token);
    const session = sessionByRefreshToken(refreshToken);
    const mayRenew = session?.renewal === "open";
    // An unknown token, a session whose renewal is not open and a failed renewal all get the same
    // reply.
    if (!mayRenew || !renewSession(session, refreshToken, text(body.client_trx_id))) {
      refuse("انتهت الجلسة. سجّل الدخول من جديد.", { RC: SESSION_REJECTED }, 401);
    }
    return done(tokensOf(session));
  },
};

export const signInEndpoints: Endpoints = {
  "POST /api/auth/sync": ({ account }) => done({ user: userRecord(account) }),

  "POST /api/auth/logout": ({ account, session }) => {
    // Ends the calling session alone, so the account's other devices stay signed in.
    endSessions(account, (open) => open === session);
    return done();
  },
};

/** If a device's approval was withdrawn, a sign-in on it waits for a new one. */
function deviceAtSignIn(account: Account, body: Body): Device {
  const deviceId = text(body.device_id) || refuse("معرّف الجهاز مفقود.");
  const known = findDevice(account, deviceId);
  if (known?.status === "revoked") setDeviceStatus(account, known, "pending");
  // A known device keeps its status, so signing in again does not lift a rejection.
  if (known) return known;
  const device = addDevice(account, deviceId, text(body.device_name));
  // Accounts without devicesWait have new devices approved at once, so their first login goes
  // through.
  if (!account.devicesWait) setDeviceStatus(account, device, "approved");
  return device;
}
