import type { FAULT_KINDS } from "../../sandbox/http/faults";
import type { Reply } from "../../sandbox/http/replies";
import { createRandom, type Random } from "./random";
import { SERVICES } from "./services";
import type { Sale, Service } from "./services/service";

export type Answer = "resume" | "new" | "cancel";

interface PlannedFault {
  kind: (typeof FAULT_KINDS)[number];
  delayMs?: number;
  reply?: Reply;
}

export interface Step {
  number: number;
  /** Which of the two phones. */
  phone: number;
  sale: Sale;
  /** "again": an earlier order is entered once more; "rewritten": in other words. */
  origin: "new" | "again" | "rewritten";
  /** The form of the last order is still open, and is used if it is one of the same service. */
  staysInForm: boolean;
  fault: PlannedFault | null;
  /** What the agent does before the reply: nothing, goes back, or starts the app again. */
  leaves: "" | "back" | "reload";
  /** The time until a second press on the same place; 0 if there is none. */
  secondPressMs: number;
  /** Presses "try again" if the outcome is open and offers that. */
  triesAgain: boolean;
  /** The other phone sells the same at the same time. */
  isOnBoth: boolean;
  /** To each question, the last one also to all that follow. */
  answers: Answer[];
}

const ACCEPTED: Reply[] = [
  { RC: 2, pending: true, message: "الطلب قيد التنفيذ." },
  { status: "processing", orderId: "held-1" },
];
const SILENCE: PlannedFault = { kind: "silence" };
const FAULTS: PlannedFault[] = [
  { kind: "cut" },
  { kind: "drop" },
  { kind: "html" },
  { kind: "empty" },
  SILENCE,
  { kind: "resend" },
  { kind: "delay", delayMs: 1500 },
  { kind: "delay", delayMs: 4000 },
  ...ACCEPTED.map((reply) => ({ kind: "reply" as const, reply })),
];

/** The whole day is decided beforehand, so that single steps of it can be played again. */
export function planDay(seed: number, steps: number, names: readonly string[]): Step[] {
  const random = createRandom(seed);
  const services = SERVICES.filter(({ name }) => names.length === 0 || names.includes(name));
  const day: Step[] = [];
  for (let number = 1; number <= steps; number++) day.push(planStep(random, number, day, services));
  return day;
}

function planStep(random: Random, number: number, day: Step[], services: readonly Service[]): Step {
  const isAgain = day.length > 0 && random.chance(0.45);
  const earlier = isAgain ? random.pick(day.slice(-4)).sale : null;
  const rewrite = earlier && random.chance(0.5) ? earlier.service.rewrite : undefined;
  const fault = random.chance(0.55) ? random.pick(FAULTS) : null;
  // The app waits some minutes for a reply, and the agent doesn't.
  const leaves = fault === SILENCE || random.chance(0.2) ? random.pick(["back", "reload"] as const) : "";
  return {
    number,
    fault,
    leaves,
    phone: random.whole(0, 1),
    sale: earlier
      ? { ...earlier, fields: rewrite?.(earlier.fields) ?? earlier.fields }
      : newSale(random, random.pick(services), number),
    origin: earlier ? (rewrite ? "rewritten" : "again") : "new",
    staysInForm: random.chance(0.6),
    // If the agent then leaves the form, the outcome must disappear before it counts as read.
    secondPressMs: random.chance(0.3) ? random.whole(150, leaves ? 350 : 600) : 0,
    triesAgain: random.chance(0.3),
    isOnBoth: random.chance(0.1),
    answers: Array.from({ length: 3 }, () => random.pick(["resume", "resume", "new", "cancel"] as const)),
  };
}

function newSale(random: Random, service: Service, number: number): Sale {
  const fields = service.order(random, number);
  return { service, fields, debtor: service.canOweDebts && random.chance(0.4) ? `زبون ${number}` : "" };
}

export function describeStep({ sale, ...step }: Step): string {
  const { kind = "", delayMs = "", reply } = step.fault ?? {};
  const parts = [
    `${step.number}. phone ${step.phone + 1}${step.isOnBoth ? " and the other" : ""}:`,
    `${sale.service.name} ${Object.values(sale.fields).filter(Boolean).join(" ")}`,
    sale.debtor && `on credit to ${sale.debtor}`,
    step.origin !== "new" && `(${step.origin})`,
    kind && `| ${kind} ${delayMs}${reply ? JSON.stringify(reply) : ""}`.trim(),
    step.leaves && `| ${step.leaves} before the reply`,
    step.secondPressMs && `| second press after ${step.secondPressMs} ms`,
  ];
  return parts.filter(Boolean).join(" ");
}
