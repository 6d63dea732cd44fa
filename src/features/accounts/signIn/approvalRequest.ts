/*
 * Defines a pending approval request and keeps at most one of them in storage under a single key.
 * What is read back is untyped and has to pass `validRequest`, which also applies the age limit.
 * Failed writes and removals are ignored, so callers carry on with the request they hold in
 * memory.
 */
import { isRecord } from "../../../lib/values";
import { storage } from "../../../platform/storage";
import { SMS_PURPOSES, type SmsPurpose } from "../../../services/account/constants";
import { readJson } from "../../../services/stored";

const STORAGE_KEY = "@sarvo_auth_pending_admin_review_v1";
const PASSWORD_RESET_LIFETIME_MS = 7 * 24 * 60 * 60 * 1000;

/** A request that an administrator decides on the server. */
export interface AuthApprovalRequest {
  purpose: SmsPurpose;
  phone: string;
  deviceId: string;
  challengeId: string;
  /** Empty unless a registration was asked for. */
  signupRequestId: string;
  /**
   * Milliseconds from this device's clock, set when the service had accepted the request.
   */
  createdAt: number;
}

/**
 * `now` is a parameter so that the age can be judged against a chosen time.
 */
export function validRequest(value: unknown, now = Date.now()): value is AuthApprovalRequest {
  if (!isRecord(value)) return false;
  const { purpose, phone, deviceId, challengeId, createdAt } = value;
  if (!Object.values<unknown>(SMS_PURPOSES).includes(purpose)) return false;
  if (typeof challengeId !== "string" || !/^sv_[0-9a-f]{16}$/.test(challengeId)) return false;
  // Nine digits, such as 771234567, or 9665 with eight more, such as 966512345678. A plus sign or
  // a leading 0 before nine digits fails.
  if (typeof phone !== "string" || !/^(\d{9}|9665\d{8})$/.test(phone)) return false;
  if (typeof deviceId !== "string" || deviceId.length < 1 || deviceId.length > 180) return false;
  // A time in the future, as after the clock was set back, is refused; otherwise a reset's age
  // would be negative and its week would last longer.
  if (typeof createdAt !== "number" || !Number.isFinite(createdAt) || createdAt > now) return false;
  // A reset ends at exactly seven days, as the comparison is strict. The other purposes have no
  // limit here.
  return purpose !== SMS_PURPOSES.PASSWORD_RESET || now - createdAt < PASSWORD_RESET_LIFETIME_MS;
}

/** Reads the request of an earlier run, which `validRequest` must check. Null if nothing readable is stored. */
export function readApprovalRequest(): Promise<unknown> {
  return readJson(STORAGE_KEY);
}

/**
 * If the write fails, the request can still be followed in this run but is lost at a restart.
 */
export async function storeApprovalRequest(request: AuthApprovalRequest): Promise<void> {
  await storage.setItem(STORAGE_KEY, JSON.stringify(request)).catch(() => undefined);
}

export async function removeApprovalRequest(): Promise<void> {
  await storage.removeItem(STORAGE_KEY).catch(() => undefined);
}
