/*
 * Loads the account's devices on mount and runs changes and sign-outs on them. A change goes
 * through runAlone, asks the server, shows one alert for the outcome and reloads the list if the
 * server did or may have done it. Sign-outs are handed to logoutAfter as a callback that resolves
 * to true when the reply is good enough. Replies to a change are dropped if the session's owner is
 * no longer the one who started it.
 */
import { useEffect, useState } from "react";
import type { AppContextValue } from "../../../frame/AppContext";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { showAlert } from "../../../platform/alert";
import { API } from "../../../services/api";
import { isDone, isUncertain, replyText, type ReplyEnvelope } from "../../../services/replies";
import { captureOwner } from "../../../services/session/owner";
import { mayBeDone } from "../mayBeDone";
import { readDevices, type AccountDevice } from "./accountDevice";

const UNCERTAIN = "لم تتأكد النتيجة";

interface ListAction {
  /** Identifies the action, so that its button or row shows a spinner. */
  mark: string;
  /**
   * Takes its type from the API method, so the two can't drift apart.
   */
  change: Parameters<typeof API.changeDevices>[0];
  body?: { device_id: unknown };
  notice: string;
}

/** The account's devices and one action at a time on them. */
export function useDevices({ logoutAfter }: Pick<AppContextValue, "logoutAfter">) {
  const [devices, setDevices] = useState<AccountDevice[]>([]);
  // Starts as true because the mount effect calls fetchDevices directly, without load, which would
  // set it.
  const [loading, setLoading] = useState(true);
  const [refreshing, setRefreshing] = useState(false);
  const [loadError, setLoadError] = useState("");
  const [running, setRunning] = useState("");
  const [isRunning, runAlone] = useOneAtATime();

  const load = async ({ asRefresh = false } = {}) => {
    (asRefresh ? setRefreshing : setLoading)(true);
    setLoadError("");
    await fetchDevices();
  };

  const fetchDevices = async () => {
    const reply = await API.accountDevices();
    // A failed fetch sets only the error, so devices that were loaded before stay in the list.
    if (isDone(reply)) setDevices(readDevices(reply.devices));
    else setLoadError(replyText(reply, "تعذر تحميل الأجهزة."));
    setLoading(false);
    setRefreshing(false);
  };

  useEffect(() => {
    void fetchDevices();
  }, []);

  const act = async ({ mark, change, body, notice }: ListAction) => {
    // Must be taken before the request. Taken after the await, it would capture whoever is signed
    // in by then.
    const isSameOwner = captureOwner();
    setRunning(mark);
    const reply = await API.changeDevices(change, body);
    if (!isSameOwner()) return;
    // This is false for a plain success, so the two outcomes that reload the list are tested
    // separately below.
    const isOpen = mayBeDone(reply);
    if (isDone(reply)) showAlert("تم", notice);
    else if (isOpen) showAlert(UNCERTAIN, "لم يصل رد الخادم. تحقق من حالة الجهاز في القائمة.");
    else showAlert("تعذر تنفيذ الإجراء", replyText(reply, "تعذر تنفيذ الإجراء."));
    // The reload is awaited before the mark is cleared, so the spinner stays until the list shows
    // the new state. After a definite failure nothing has changed and no reload is needed.
    if (isDone(reply) || isOpen) await load({ asRefresh: true });
    setRunning("");
  };

  // isEnough decides which replies count as signed out. Any other reply shows an alert and
  // resolves to false, with a separate text when the outcome is uncertain.
  const signOut = (
    revoke: () => Promise<ReplyEnvelope>,
    isEnough: (reply: ReplyEnvelope) => boolean,
    fallback: string,
  ) => {
    // No sign-out starts while a device action is still running.
    if (isRunning) return;
    void logoutAfter(async () => {
      const reply = await revoke();
      if (isEnough(reply)) return true;
      if (isUncertain(reply)) showAlert(UNCERTAIN, "لم يصل رد الخادم، وقد يكون تسجيل الخروج قد تم.");
      else showAlert("تعذر تسجيل الخروج", replyText(reply, fallback));
      return false;
    });
  };

  return {
    devices,
    loading,
    refreshing,
    loadError,
    running,
    load,
    run: (action: ListAction) => runAlone(() => act(action)),
    signOutHere: () =>
      // With code 24, the server has rejected the session, so this device is signed out already.
      signOut(
        API.revokeThisDevice,
        (reply) => isDone(reply) || Number(reply.RC) === 24,
        "تعذر إبطال جلسة الجهاز.",
      ),
    signOutEverywhere: () => signOut(API.revokeAllDevices, isDone, "تعذر إبطال الأجهزة."),
  };
}
