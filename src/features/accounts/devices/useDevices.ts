import { useEffect, useRef, useState } from "react";
import { showAlert } from "../../../platform/alert";
import { API } from "../../../services/api";
import { isDone, replyText, type ReplyEnvelope } from "../../../services/replies";
import { readDevices, type AccountDevice } from "./accountDevice";

const DEVICES = "/api/auth/devices";

interface ListAction {
  /** Names what is running, so that its own button or row shows it. */
  mark: string;
  path: string;
  body?: { device_id: unknown };
  notice: string;
}

/** The account's devices and one action at a time on them. */
export function useDevices(logout: () => Promise<void>) {
  const [devices, setDevices] = useState<AccountDevice[]>([]);
  const [loading, setLoading] = useState(true);
  const [refreshing, setRefreshing] = useState(false);
  const [loadError, setLoadError] = useState("");
  const [running, setRunning] = useState("");
  const isRunning = useRef(false);

  const load = async ({ asRefresh = false } = {}) => {
    (asRefresh ? setRefreshing : setLoading)(true);
    setLoadError("");
    await fetchDevices();
  };

  const fetchDevices = async () => {
    const reply = await API.workerRequest(DEVICES, {}, "GET");
    if (isDone(reply)) setDevices(readDevices(reply.devices));
    else setLoadError(replyText(reply, "تعذر تحميل الأجهزة."));
    setLoading(false);
    setRefreshing(false);
  };

  useEffect(() => {
    void fetchDevices();
  }, []);

  const begin = (mark: string): boolean => {
    if (isRunning.current) return false;
    isRunning.current = true;
    setRunning(mark);
    return true;
  };
  const end = () => {
    isRunning.current = false;
    setRunning("");
  };

  const run = async ({ mark, path, body = undefined, notice }: ListAction) => {
    if (!begin(mark)) return;
    const reply = await API.workerRequest(`${DEVICES}/${path}`, body ?? {}, "POST");
    if (isDone(reply)) {
      showAlert("تم", notice);
      await load({ asRefresh: true });
    } else {
      showAlert("تعذر تنفيذ الإجراء", replyText(reply, "تعذر تنفيذ الإجراء."));
    }
    end();
  };

  /** The mark stays after a success: the signed-in app goes away with this screen. */
  const runSignOut = async (
    mark: string,
    path: string,
    isEnough: (reply: ReplyEnvelope) => boolean,
    fallback: string,
  ) => {
    if (!begin(mark)) return;
    const reply = await API.workerRequest(path, {}, "POST", { skipRefresh: true });
    if (isEnough(reply)) {
      await logout();
      return;
    }
    showAlert("تعذر تسجيل الخروج", replyText(reply, fallback));
    end();
  };

  return {
    devices,
    loading,
    refreshing,
    loadError,
    running,
    load,
    run,
    signOutHere: () =>
      // A session that the server rejects already is signed out.
      runSignOut(
        "this-device",
        "/api/auth/logout",
        (reply) => isDone(reply) || Number(reply.RC) === 24,
        "تعذر إبطال جلسة الجهاز.",
      ),
    signOutEverywhere: () =>
      runSignOut("all-devices", `${DEVICES}/revoke-all`, isDone, "تعذر إبطال الأجهزة."),
  };
}
