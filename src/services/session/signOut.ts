import { API } from "../api";

/** Tells the server that this phone signs out; whether it hears it makes no difference to the phone. */
export async function signOutOnServer(): Promise<void> {
  if (await API.hasSession()) {
    await API.workerRequest("/api/auth/logout", {}, "POST", { skipRefresh: true }).catch(() => undefined);
  }
}
