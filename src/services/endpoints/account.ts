/*
 * Sends the account requests: sign-in, approval by an administrator, profile, password, push token
 * and referral code. Most functions only map their arguments to the server's field names and hand
 * back the reply. authLogin does more, as it also replaces the session and the stored user, which
 * must never belong to different accounts. It therefore removes the old user first, stores the new
 * session next and writes the new user last.
 */
import { serialByKey } from "../../lib/serialQueue";
import { text } from "../../lib/text";
import { isRecord } from "../../lib/values";
import { buildSettings } from "../../platform/buildSettings";
import { storage } from "../../platform/storage";
import type { SmsPurpose } from "../account/constants";
import { normalizeAuthPhone } from "../account/inputRules";
import { isCopyRefused, isDone, type ReplyEnvelope, type RequestOperation } from "../replies";
import { CONFIG } from "../requests/config";
import {
  clearAuthSessionAsync,
  getAuthSessionEpoch,
  storeAuthSessionAsync,
  tokensOf,
} from "../session/secureSession";
import { writeJson } from "../stored";

/**
 * Sent with a sign-in and with an approval request, but not when an approval's status is checked.
 */
const ACCOUNT_LIFETIME_VERSION = 1;

/**
 * Signs in and keeps the session. A reply without success is returned unchanged, for example if the device awaits
 * approval.
 */
export async function authLogin(
  request: RequestOperation,
  phone: string,
  password: string,
  deviceId: string,
  deviceName = "",
): Promise<ReplyEnvelope> {
  // Built once, so that a second attempt sends exactly the same fields as the first.
  const body = {
    account_lifetime_version: ACCOUNT_LIFETIME_VERSION,
    phone,
    password,
    device_id: deviceId,
    device_name: text(deviceName) || undefined,
  };
  // A reply that isCopyRefused recognises leads to one more attempt. The second reply counts
  // whatever it says, so there are at most two requests.
  const first = await request("/api/auth/login", body);
  const reply = isCopyRefused(first) ? await request("/api/auth/login", body) : first;
  if (!isDone(reply)) return reply;

  // All three tokens are needed. If one is missing, the sign-in fails with RC 24 although the
  // server reported success, and the session is cleared rather than kept in part.
  const { accessToken, sessionSecret, refreshToken } = tokensOf(reply);
  if (!accessToken || !sessionSecret || !refreshToken) {
    await clearAuthSessionAsync();
    const error = "تعذر إنشاء جلسة آمنة قابلة للتجديد. حدّث التطبيق أو حاول تسجيل الدخول مجددًا.";
    return { success: false, RC: 24, error };
  }

  // If the app ended between the two writes, this session would pay for what is ordered in the last user's name.
  await serialByKey(CONFIG.USER_INFO_KEY, () => storage.removeItem(CONFIG.USER_INFO_KEY));
  // Storing takes time, and another sign-in or sign-out may change the session meanwhile. The
  // epochs then differ, and returning here keeps this reply's user from being written beside
  // someone else's session.
  const stored = await storeAuthSessionAsync({ accessToken, sessionSecret, refreshToken });
  if (stored.sessionEpoch !== getAuthSessionEpoch()) {
    return { success: false, RC: 24, error: "تغيرت جلسة الدخول. أعد فتح الحساب." };
  }
  // A reply without a user record still signs in. The stored user then stays absent, since the old
  // one was removed above.
  if (isRecord(reply.user)) {
    try {
      await serialByKey(CONFIG.USER_INFO_KEY, () => writeJson(CONFIG.USER_INFO_KEY, reply.user));
    } catch (error) {
      // A session without its user must not remain, so a failed write ends the session before the
      // error reaches the caller. The promise rejects in this case, unlike the other failures
      // here, which return a reply.
      await clearAuthSessionAsync();
      throw error;
    }
  }
  // Only the access token is handed out; the session secret and the refresh token stay with the
  // session store.
  return { success: true, user: reply.user, token: accessToken };
}

/**
 * Serves every purpose with one shape, so only the purpose and the phone are required. Fields that
 * a purpose doesn't use stay undefined.
 */
export interface ApprovalRequest {
  purpose: SmsPurpose;
  manualReview?: boolean;
  phone: string;
  name?: string;
  businessName?: string;
  referralCode?: string;
  profileVersion?: number;
  password?: string;
  newPassword?: string;
  region?: string;
  country?: string;
  deviceId?: string;
  deviceName?: string;
}

/** Requests a registration, a password reset or a new device. An administrator decides on it. */
export function requestSmsChallenge(
  request: RequestOperation,
  fields: ApprovalRequest,
): Promise<ReplyEnvelope> {
  // The phone is normalized with its country, just as checkAuthApproval does it, so both requests
  // name the same number. A missing `manualReview` is sent as false.
  return request("/api/auth/sms/challenge", {
    account_lifetime_version: ACCOUNT_LIFETIME_VERSION,
    purpose: fields.purpose,
    manual_review: fields.manualReview === true,
    phone: normalizeAuthPhone(fields.phone, fields.country),
    name: fields.name,
    business_name: fields.businessName,
    referral_code: fields.referralCode,
    profile_version: fields.profileVersion,
    password: fields.password,
    new_password: fields.newPassword,
    region: fields.region,
    country: fields.country,
    device_id: fields.deviceId,
    device_name: fields.deviceName,
  });
}

/**
 * `challengeId` names the request being asked about. The phone, country and device should be those
 * it was made with.
 */
export interface ApprovalStatusRequest {
  purpose: SmsPurpose;
  phone: string;
  country?: string;
  challengeId: string;
  deviceId: string;
}

export function checkAuthApproval(
  request: RequestOperation,
  record: ApprovalStatusRequest,
): Promise<ReplyEnvelope> {
  return request("/api/auth/approval/status", {
    purpose: record.purpose,
    phone: normalizeAuthPhone(record.phone, record.country),
    challenge_id: record.challengeId,
    device_id: record.deviceId,
  });
}

/** Gets the signed-in user from the server. The caller stores it. */
export async function syncWorkerUser(request: RequestOperation): Promise<ReplyEnvelope> {
  // On success the user is lifted out and the whole reply stays available as `data`. Any other
  // reply is passed on unchanged.
  const reply = await request("/api/auth/sync");
  return isDone(reply) ? { success: true, user: reply.user, data: reply } : reply;
}

export function updatePushToken(
  request: RequestOperation,
  pushToken: string,
  deviceName = "",
  deviceId = "",
): Promise<ReplyEnvelope> {
  // An empty device name or id is sent as undefined, not as an empty string.
  return request("/api/auth/push_token", {
    push_token: pushToken,
    platform: buildSettings.pushPlatform,
    device_name: text(deviceName) || undefined,
    device_id: text(deviceId) || undefined,
  });
}

export function updateOwnBusinessName(request: RequestOperation, name: string): Promise<ReplyEnvelope> {
  return request("/api/auth/profile/business-name", { business_name: name });
}

export function changeOwnPassword(
  request: RequestOperation,
  oldPassword: string,
  newPassword: string,
): Promise<ReplyEnvelope> {
  // These two keys are in camel case, whereas requestSmsChallenge sends `new_password`.
  return request("/api/auth/change-password", { oldPassword, newPassword });
}

export function getOrCreateReferralCode(request: RequestOperation): Promise<ReplyEnvelope> {
  return request("/api/referrals/code");
}
