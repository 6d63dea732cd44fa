import { waitAtMost } from "../../lib/waitAtMost";
import { API } from "../api";

const SERVER_PATIENCE_MS = 5_000;

/** Tells the server that this phone signs out. Doesn't wait long for the reply, as the phone signs out in any case. */
export async function signOutOnServer(): Promise<void> {
  await waitAtMost(SERVER_PATIENCE_MS, tellServer());
}

async function tellServer(): Promise<void> {
  if (await API.hasSession()) await API.revokeThisDevice();
}
