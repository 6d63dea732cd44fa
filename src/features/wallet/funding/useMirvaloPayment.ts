/*
 * Ties a payment controller to the life of a React screen. One effect builds the controller for
 * the current account scope and eligibility, and the controller publishes its states back into the
 * hook. Two timer hooks then call it again while the app is in front: one for the current payment,
 * one for the others. A published state carries its owner, so the render can tell whether it still
 * belongs to the signed-in account.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { askInAlert } from "../../../frame/askInAlert";
import { useAppInFront } from "../../../frame/useAppInFront";
import { onForeground, untilForeground, untilRead } from "../../../platform/appState";
import { storage } from "../../../platform/storage";
import type { UserInfo } from "../../../services/account/userInfo";
import { API } from "../../../services/api";
import { refreshOperationsForUser } from "../../../services/operations/ledger";
import { getAccountScope, isPersistentAccountScope } from "../../../services/session/accountScope";
import { captureOwner } from "../../../services/session/owner";
import { getAuthSessionEpoch } from "../../../services/session/secureSession";
import { generateSecureRandomHexAsync } from "../../../services/session/secureSessionBridge";
import { mirvaloAccountEligible } from "./amount";
import { mayCheckoutStayOpen, mirvaloNativeAvailable, presentMirvaloPayment } from "./checkout";
import { nextCheckDelay } from "./checkTimer";
import { INITIAL_FUNDING_STATE, type FundingState } from "./fundingState";
import { scopedMirvaloApi } from "./mirvaloGateway";
import { createPaymentController, type PaymentController } from "./paymentController";

/**
 * Stands in until the controller has published for the current owner; busy is set because there is
 * nothing to act on yet.
 */
const WAITING: FundingState = { ...INITIAL_FUNDING_STATE, busy: true };
const NO_ACCOUNT: FundingState = {
  ...INITIAL_FUNDING_STATE,
  phase: "blocked",
  error: "يرجى تسجيل الدخول مجددًا للتحقق من الحساب.",
};

const OTHERS_INTERVAL_MS = 15_000;

interface Published {
  /** The account and eligibility that the state belongs to. */
  owner: string;
  state: FundingState;
  /**
   * Travels with its state, so the screen cannot pair one account's state with another account's
   * controller.
   */
  controller: PaymentController;
}

/** Runs the signed-in account's top-up while the screen is open. The controller is null until it has a state. */
export function useMirvaloPayment(user: UserInfo | null): {
  state: FundingState;
  controller: PaymentController | null;
} {
  const scope = getAccountScope(user);
  const eligible = mirvaloAccountEligible(user);
  // Eligibility is part of the key: going from "a:false" to "a:true" builds a new controller and
  // hides the state published under the old key.
  const owner = `${scope}:${eligible}`;
  const [published, setPublished] = useState<Published | null>(null);
  // An effect event sees the latest user without being a dependency, so a new user object with the
  // same scope and eligibility does not close a running controller. A failed refresh is ignored.
  const refreshLog = useEffectEvent(() => void refreshOperationsForUser(user).catch(() => undefined));

  useEffect(() => {
    if (!isPersistentAccountScope(scope)) return undefined;
    const controller = createPaymentController({
      api: scopedMirvaloApi(API, { scope: owner, epoch: getAuthSessionEpoch }),
      storage,
      scope,
      eligible,
      isCurrent: captureOwner(),
      randomId: () => generateSecureRandomHexAsync(20),
      untilInFront: untilForeground,
      untilRead,
      mayTakeOver,
      native: {
        available: mirvaloNativeAvailable,
        present: presentMirvaloPayment,
        staysOpen: mayCheckoutStayOpen,
      },
      // The owner is the one from this effect run, so a late state is not taken for the next
      // account's.
      publish: (state) => setPublished({ owner, state, controller }),
      onCredit: () => refreshLog(),
    });
    void controller.load();
    const stopListening = onForeground(() => void controller.check());
    return () => {
      stopListening();
      controller.close();
    };
  }, [owner, scope, eligible]);

  // Compared during render because the old controller is closed only after the render that brings
  // the new owner.
  const current = published?.owner === owner ? published : null;
  useCheckTimer(current);
  useChecksOfOthers(current?.controller);
  if (!isPersistentAccountScope(scope)) return { state: NO_ACCOUNT, controller: null };
  return { state: current?.state ?? WAITING, controller: current?.controller ?? null };
}

/**
 * Resolves to the answer of the button pressed: true goes on with the action, false leaves the
 * payment as it is.
 */
function mayTakeOver(action: "cancel" | "pay"): Promise<boolean> {
  const isElsewhere = "يبدو أن هذا الدفع بدأ على جهاز آخر في حسابك، وقد يكون العميل يدفع الآن.";
  if (action === "pay") {
    return askInAlert("متابعة دفع بدأ على جهاز آخر؟", `${isElsewhere} تابع فقط إن كنت أنت من بدأه.`, [
      { text: "رجوع", style: "cancel", answer: false },
      { text: "متابعة الدفع", answer: true },
    ]);
  }
  return askInAlert("إلغاء دفع بدأ على جهاز آخر؟", `${isElsewhere} إن بدأت شحنًا جديدًا يُلغى هذا الدفع.`, [
    { text: "إبقاء الدفع", style: "cancel", answer: false },
    { text: "إلغاء الدفع", style: "destructive", answer: true },
  ]);
}

/** Arms one timer at a time for the next check, in the foreground only. */
function useCheckTimer(published: Published | null): void {
  const isInFront = useAppInFront();
  // Kept in a ref because counting must not cause a render.
  const retries = useRef({ key: "", count: 0 });

  useEffect(() => {
    if (!published || !isInFront) return undefined;
    const { owner, state, controller } = published;
    const key = `${owner}:${state.payment?.reference ?? ""}`;
    // A new owner or payment reference starts again from 0, so one payment's retries do not affect
    // the delay of the next.
    if (retries.current.key !== key) retries.current = { key, count: 0 };

    const delay = nextCheckDelay(state, retries.current.count, Date.now());
    if (delay === null) return undefined;
    const timer = setTimeout(() => {
      // Counted when the timer fires, not when it is armed, so a timer cleared by a new state or
      // by leaving the app adds nothing. Checks during return tracking are not counted.
      if (!state.returnTracking) retries.current.count += 1;
      void controller.check();
    }, delay);
    return () => clearTimeout(timer);
  }, [published, isInFront]);
}

/** Checks the payments that were left for another one while the app is in front. */
function useChecksOfOthers(controller: PaymentController | undefined): void {
  const isInFront = useAppInFront();
  useEffect(() => {
    if (!controller || !isInFront) return undefined;
    // Depends on the controller and not on its state, so new states do not restart the 15 seconds.
    // Returning to the front does.
    const timer = setInterval(() => void controller.checkOthers(), OTHERS_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [controller, isInFront]);
}
