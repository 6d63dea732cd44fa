export const FAULT_KINDS = ["html", "drop", "cut", "delay", "silence"] as const;

/**
 * What goes wrong with the next request to a path: "html" answers 502 with a page and "drop" closes the connection,
 * both without doing anything; "cut" does the work and breaks the connection, "delay" answers late, "silence" never.
 */
export interface Fault {
  path: string;
  kind: (typeof FAULT_KINDS)[number];
  /** Only for this account; every account when empty. */
  phone: string;
  delayMs: number;
  times: number;
}

let faults: Fault[] = [];

export function plantFault(fault: Fault) {
  faults.push(fault);
}

export function takeFault(path: string, phone: string): Fault | undefined {
  const fault = faults.find(
    (planted) => planted.path === path && (!planted.phone || planted.phone === phone),
  );
  if (fault) fault.times -= 1;
  faults = faults.filter((planted) => planted.times > 0);
  return fault;
}
