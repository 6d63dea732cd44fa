/*
 * Lets a phone ask for a new account, a new password or the approval of a device, and then poll
 * for the decision. Asking only files a request in the shared `approvalRequests` list, along with
 * the details needed to carry it out. The phone keeps the returned challenge id and sends it to
 * the status endpoint.
 */
import { randomBytes } from "node:crypto";
import { text, type Body } from "../http/body";
import type { PublicEndpoints } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import { accountByPhone } from "../state/accounts";
import { approvalRequests, statusOf, type ApprovalRequest } from "../state/approvals";
import { findDevice } from "../state/devices";

export const approvalEndpoints: PublicEndpoints = {
  "POST /api/auth/sms/challenge": (body) => {
    const purpose = text(body.purpose);
    if (purpose === "signup") return askForAccount(body);
    if (purpose === "password_reset") return askForNewPassword(body);
    if (purpose === "device_approval") return askForDevice(body);
    return refuse("نوع الطلب غير معروف.");
  },

  "POST /api/auth/approval/status": (body) => {
    const request = approvalRequests.find(({ challengeId }) => challengeId === body.challenge_id);
    // The challenge id alone isn't enough: phone and device must match too. A stranger's request
    // and an unknown one get the same refusal.
    const isOwn = request?.phone === text(body.phone) && request.deviceId === text(body.device_id);
    return isOwn ? done({ status: statusOf(request) }) : refuse("هذا الطلب غير موجود.");
  },
};

function askForAccount(body: Body): Reply {
  if (accountByPhone(text(body.phone))) refuse("هذا الرقم مسجّل من قبل. سجّل الدخول أو استعد كلمة المرور.");
  const request = openRequest("signup", body, {
    name: text(body.name),
    businessName: text(body.business_name),
    password: String(body.password),
    region: body.region === "north" ? "north" : "south",
    country: text(body.country),
  });
  return done({
    challengeId: request.challengeId,
    signupRequestId: `signup-${request.challengeId.slice(3)}`,
  });
}

/**
 * The new password waits in the request; the account isn't touched here.
 */
function askForNewPassword(body: Body): Reply {
  if (!accountByPhone(text(body.phone))) refuse("لا يوجد حساب بهذا الرقم.");
  const request = openRequest("password_reset", body, { password: String(body.new_password) });
  return done({ challengeId: request.challengeId, manualReview: true });
}

/**
 * The device must already be known to the account, so a sign-in has to come first.
 */
function askForDevice(body: Body): Reply {
  const account = accountByPhone(text(body.phone));
  if (!account || !findDevice(account, text(body.device_id))) refuse("سجّل الدخول من هذا الجهاز أولًا.");
  return done({ challengeId: openRequest("device_approval", body, {}).challengeId });
}

/** A repeated request, for example after a lost reply, updates the pending one. */
function openRequest(
  purpose: ApprovalRequest["purpose"],
  body: Body,
  details: Partial<ApprovalRequest>,
): ApprovalRequest {
  const asker = { purpose, phone: text(body.phone), deviceId: text(body.device_id) };
  const waiting = approvalRequests.find(
    (request) =>
      request.purpose === purpose &&
      request.phone === asker.phone &&
      request.deviceId === asker.deviceId &&
      statusOf(request) === "pending",
  );
  // Changes the stored request in place, so a challenge id the phone already has stays valid and
  // the latest password or name counts. Once a request is no longer pending, asking again opens a
  // new one.
  if (waiting) return Object.assign(waiting, details);
  const request: ApprovalRequest = {
    ...asker,
    deviceName: text(body.device_name),
    challengeId: `sv_${randomBytes(8).toString("hex")}`,
    status: "pending",
    ...details,
  };
  approvalRequests.push(request);
  return request;
}
