/*
 * Files requests that an administrator has to decide, keeps the current one in a store for the
 * screen and in storage for the next start, and asks for the decision on demand. `begin` files,
 * stores and then publishes a request, `load` brings back a stored one, and `check` updates its
 * status. `begin` and `check` exclude each other through one flag, whereas `clear` may run at any
 * time, so `check` compares the request again after waiting. Failures are thrown as errors with a
 * text for the user.
 */
import { createStore } from "../../../lib/store";
import { text } from "../../../lib/text";
import { firstNonEmpty } from "../../../lib/values";
import { SMS_PURPOSES, type SmsPurpose } from "../../../services/account/constants";
import { API } from "../../../services/api";
import { isDone } from "../../../services/replies";
import {
  readApprovalRequest,
  removeApprovalRequest,
  storeApprovalRequest,
  validRequest,
  type AuthApprovalRequest,
} from "./approvalRequest";
import { refusalText } from "./refusalText";

/**
 * Serves as the type and as the run-time list that `check` compares replies with, so a new status
 * has to be added just here.
 */
const STATUSES = ["pending", "approved", "rejected", "expired"] as const;
export type ApprovalStatus = (typeof STATUSES)[number];

/**
 * `password` is sent for a signup and `newPassword` for a reset. A device approval sends neither,
 * even if they are given.
 */
export interface ApprovalFields {
  phone: string;
  deviceId: string;
  deviceName: string;
  name?: string;
  businessName?: string;
  referralCode?: string;
  password?: string;
  newPassword?: string;
  region?: string;
  country?: string;
}

interface ApprovalState {
  approvalRequest: AuthApprovalRequest | null;
  approvalVisible: boolean;
  status: ApprovalStatus;
}

const NO_REQUEST: ApprovalState = { approvalRequest: null, approvalVisible: false, status: "pending" };

/** Sends requests to the administrator, and asks for the decision when the user presses the button. */
export function createApprovalFlow() {
  const store = createStore<ApprovalState>(NO_REQUEST);
  // Set and tested without an `await` in between, so two calls can't both get through.
  let isWorking = false;

  async function load(): Promise<void> {
    const stored = await readApprovalRequest();
    // A request that was sent meanwhile has replaced the stored one.
    if (stored === null || store.snapshot().approvalRequest) return;
    // The status isn't stored, so a loaded request counts as "pending" until the next check.
    if (validRequest(stored)) store.update({ approvalRequest: stored, approvalVisible: true });
    else await removeApprovalRequest();
  }

  async function begin(purpose: SmsPurpose, fields: ApprovalFields): Promise<AuthApprovalRequest> {
    // Thrown before the `try`; inside it, the `finally` would release the flag of the operation
    // that is still running.
    if (isWorking) throw new Error("هناك طلب قيد المعالجة.");
    isWorking = true;
    try {
      const request = await fileRequest(purpose, fields);
      // First, as the user may close the app as soon as the request is shown.
      await storeApprovalRequest(request);
      store.update({ approvalRequest: request, approvalVisible: true, status: "pending" });
      return request;
    } finally {
      isWorking = false;
    }
  }

  /** Returns the decision, or null if there is no request or it has changed meanwhile. */
  async function check(): Promise<ApprovalStatus | null> {
    // Remembered to recognise, after the reply, whether the store still holds this very object.
    const request = store.snapshot().approvalRequest;
    if (isWorking || !request) return null;
    isWorking = true;
    try {
      const reply = await API.checkAuthApproval(request);
      if (!isDone(reply)) throw new Error(refusalText(reply, "تعذر التحقق من حالة الطلب."));
      // A `clear` during the wait has removed the request, and its late status must not be written
      // over the fresh state.
      if (store.snapshot().approvalRequest !== request) return null;
      // An unknown status matches nothing and throws below, leaving the last known status in the
      // store.
      const status = STATUSES.find((known) => known === text(reply.status));
      if (!status) throw new Error("وردت حالة غير مفهومة من خدمة التفعيل.");
      store.update({ status });
      return status;
    } finally {
      isWorking = false;
    }
  }

  async function clear(): Promise<void> {
    // The store comes first, so that a check in progress sees the change without waiting for
    // storage.
    store.update(NO_REQUEST);
    await removeApprovalRequest();
  }

  return {
    store,
    load,
    begin,
    check,
    clear,
    // Changes visibility alone; the request stays in the store and in storage, so `show` can bring
    // it back.
    hide: () => store.update({ approvalVisible: false }),
    show: () => store.update({ approvalVisible: true }),
  };
}

async function fileRequest(purpose: SmsPurpose, fields: ApprovalFields): Promise<AuthApprovalRequest> {
  const isSignup = purpose === SMS_PURPOSES.SIGNUP;
  const isReset = purpose === SMS_PURPOSES.PASSWORD_RESET;
  const { phone, deviceId, deviceName, region, country } = fields;
  const { name, businessName, referralCode, password } = fields;

  // Spreading `false` adds nothing, so the profile and password fields are present just for the
  // purpose that needs them.
  const reply = await API.requestSmsChallenge({
    purpose,
    phone,
    ...(isSignup && { name, businessName, referralCode, profileVersion: 2, password }),
    ...(isReset && { newPassword: fields.newPassword }),
    region,
    country,
    deviceId,
    deviceName,
    manualReview: isReset,
  });
  if (!isDone(reply)) throw new Error(refusalText(reply, "تعذر إنشاء طلب المراجعة."));
  // Accepts either spelling but nothing except a real `true`: a reset must not go on unless the
  // service confirms that an administrator will decide it.
  if (isReset && reply.manualReview !== true && reply.manual_review !== true) {
    throw new Error("مسار مراجعة الاستعادة غير متاح حاليًا. لا يمكن إكمال الطلب دون موافقة الإدارة.");
  }

  const request: AuthApprovalRequest = {
    purpose,
    phone,
    deviceId,
    challengeId: text(firstNonEmpty(reply.challengeId, reply.challenge_id)),
    signupRequestId: text(firstNonEmpty(reply.signupRequestId, reply.signup_request_id)),
    createdAt: Date.now(),
  };
  // `validRequest` doesn't look at `signupRequestId`, so a signup without one is caught here.
  if (!validRequest(request) || (isSignup && !request.signupRequestId)) {
    throw new Error("لم تصل بيانات متابعة آمنة من الخدمة.");
  }
  return request;
}
