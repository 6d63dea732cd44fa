import { asRecord } from "../../lib/values";
import { authLogin } from "../endpoints/account";
import { workerRequest } from "../requests/workerRequest";

/** Runs an action of the sandbox server's control page. sandbox/control/actions.ts lists them. */
export async function sandboxControl<T = unknown>(action: string, body: object = {}): Promise<T> {
  const address = `${process.env.EXPO_PUBLIC_WORKER_URL}/sandbox/control/${action}`;
  const reply = await fetch(address, { method: "POST", body: JSON.stringify(body) });
  if (!reply.ok) throw new Error(`${action}: ${await reply.text()}`);
  return (await reply.json()) as T;
}

export interface SandboxAccount {
  phone: string;
  password: string;
  unique_id: string;
  id: number;
}

/** Creates an account for the test and signs the app in to it. */
export async function signInToSandbox(
  options: { region?: "north" | "south"; balance?: number } = {},
): Promise<SandboxAccount> {
  const account = await sandboxControl<SandboxAccount>("account", options);
  const reply = await authLogin(workerRequest, account.phone, account.password, "test-phone", "Test phone");
  if (reply.success !== true) throw new Error(`Sign-in failed: ${JSON.stringify(reply)}`);
  return account;
}

/** The signed-in account's balance on the server. */
export async function sandboxBalance(): Promise<number> {
  const { user } = await workerRequest("/api/auth/sync");
  return Number(asRecord(user).balance);
}
