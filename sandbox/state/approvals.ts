/*
 * Holds the requests that wait for an administrator and carries out the decisions. A request names
 * its account by phone number, since at signup there is no account yet. An approval then opens an
 * account, changes a password or admits a device, depending on the purpose.
 */
import { accountByPhone, openAccount, type Region } from "./accounts";
import { addDevice, findDevice, setDeviceStatus } from "./devices";
import { endSessions } from "./sessions";

export type Decision = "approved" | "rejected" | "expired";

/** A request that an administrator decides. Some fields exist only for one purpose. */
export interface ApprovalRequest {
  purpose: "signup" | "password_reset" | "device_approval";
  phone: string;
  deviceId: string;
  deviceName: string;
  challengeId: string;
  status: Decision | "pending";
  name?: string;
  businessName?: string;
  password?: string;
  region?: Region;
  country?: string;
}

/**
 * One list for the whole server, not one per account.
 */
export const approvalRequests: ApprovalRequest[] = [];

/** A device can also be approved on another phone of the account, so the device's own status counts. */
export function statusOf(request: ApprovalRequest): ApprovalRequest["status"] {
  if (request.purpose !== "device_approval" || request.status !== "pending") return request.status;
  const account = accountByPhone(request.phone);
  const status = account && findDevice(account, request.deviceId)?.status;
  // A missing or revoked device leaves the request pending.
  return status === "approved" || status === "rejected" ? status : "pending";
}

export function decide(request: ApprovalRequest, decision: Decision) {
  request.status = decision;
  if (request.purpose === "device_approval") decideDevice(request, decision);
  // A rejected or expired signup or password reset changes nothing but the request.
  if (decision !== "approved") return;
  if (request.purpose === "signup") createAccount(request);
  if (request.purpose === "password_reset") changePassword(request);
}

function decideDevice({ phone, deviceId }: ApprovalRequest, decision: Decision) {
  const account = accountByPhone(phone);
  const device = account && findDevice(account, deviceId);
  // Expiry ends only the request: the device keeps its status and can still be approved elsewhere.
  if (device && decision !== "expired") setDeviceStatus(account, device, decision);
}

function createAccount(request: ApprovalRequest) {
  const { phone, name = "", businessName, password = "", region, country } = request;
  const account = openAccount({
    phone,
    password,
    name,
    business_name: businessName || name,
    region,
    country,
  });
  // The approval of the signup covers the phone that asked for it, so its device needs no second
  // request.
  setDeviceStatus(account, addDevice(account, request.deviceId, request.deviceName), "approved");
}

function changePassword({ phone, password = "" }: ApprovalRequest) {
  const account = accountByPhone(phone);
  if (!account) return;
  account.password = password;
  // Phones that signed in with the old password have to sign in again.
  endSessions(account);
}
