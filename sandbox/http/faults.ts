import type { Reply } from "./replies";

export const FAULT_KINDS = ["html", "drop", "cut", "resend", "delay", "silence", "empty", "reply"] as const;

/**
 * Makes the next request to a path fail:
 *
 * | kind    | what happens
 * |---------|----------------------------------------------------------------------
 * | html    | a web page with status 502; the request isn't carried out
 * | drop    | the connection is closed; the request isn't carried out
 * | cut     | carried out, then the connection is closed
 * | resend  | carried out, but the app only gets the reply to the request's copy
 * | delay   | carried out, but the reply is late
 * | silence | carried out, but there is no reply
 * | empty   | carried out, but the reply is an empty record
 * | reply   | carried out, but the reply is the given one
 *
 * "resend" imitates a keep-alive connection that breaks: HTTP clients then send the request again by themselves.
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

/** By the nonce of the request. A browser may send a copy of the request by itself, which must get the same fault. */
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
