import type { Reply } from "./replies";

export const FAULT_KINDS = ["html", "drop", "cut", "resend", "delay", "silence", "empty", "reply"] as const;

/**
 * What goes wrong with the next request to a path: "html" answers 502 with a page and "drop" closes the connection,
 * both without doing anything; "cut" does the work and breaks the connection, "delay" answers late, "silence" never,
 * "empty" with a record that says nothing and "reply" with the given one.
 * "resend" does the work, too, but it is a kept connection that breaks: there HTTP clients send the same request again
 * by themselves, and the answer to that copy is all that the app gets to see.
 */
export interface Fault {
  path: string;
  kind: (typeof FAULT_KINDS)[number];
  /** Only for this account; every account when empty. */
  phone: string;
  delayMs: number;
  times: number;
  reply: Reply;
}

let faults: Fault[] = [];

/** By the nonce of the request that it hit: the copy that a browser sends by itself must fare no better. */
const faultsHit = new Map<string, Fault>();

export function plantFault(fault: Fault) {
  faults.push(fault);
}

export function takeFault(path: string, phone: string, nonce: string): Fault | undefined {
  const known = faultsHit.get(nonce);
  if (known) return known;
  const fault = faults.find(
    (planted) => planted.path === path && (!planted.phone || planted.phone === phone),
  );
  if (fault) {
    fault.times -= 1;
    if (nonce) faultsHit.set(nonce, fault);
  }
  faults = faults.filter((planted) => planted.times > 0);
  return fault;
}
