import { API } from "../api";

const SERVER_PATIENCE_MS = 5_000;

/** Tells the server that this phone signs out; whether it hears it in time makes no difference to the phone. */
export async function signOutOnServer(): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const patienceEnds = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, SERVER_PATIENCE_MS);
  });
  await Promise.race([tellServer().catch(() => undefined), patienceEnds]);
  clearTimeout(timer);
}

async function tellServer(): Promise<void> {
  if (await API.hasSession()) {
    await API.workerRequest("/api/auth/logout", {}, "POST", { skipRefresh: true });
  }
}
