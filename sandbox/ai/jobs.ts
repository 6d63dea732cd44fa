import type { Call } from "../http/endpoints";
import { refuse } from "../http/replies";
import type { Account } from "../state/accounts";
import { book } from "../state/ledger";
import { hasTag } from "./outcomeTags";

/** A paid AI order. */
export interface Job {
  title: string;
  category: string;
  price: number;
  /** The customer's text. Its tags choose the outcome. */
  words: string;
  /** The number of the check at which the job is finished; 0 for at once. */
  endsAtCheck: number;
  checks: number;
  isRefunded: boolean;
}

type Order = Pick<Job, "title" | "category" | "price" | "words" | "endsAtCheck">;

export function startJob({ account, breakConnection }: Call, order: Order): Job {
  const { title, category, price, words, endsAtCheck } = order;
  if (hasTag(words, "refuse") || price > account.balance) refuse("رصيدك غير كافٍ.");
  if (price > 0) book(account, { title, category, kind: "debit", amount: price });
  if (hasTag(words, "lost")) breakConnection();
  return { ...order, endsAtCheck: hasTag(words, "slow") ? 3 : endsAtCheck, checks: 0, isRefunded: false };
}

/** The job's status. A failed job is refunded as soon as its status is read. */
export function jobStatus(account: Account, job: Job): "processing" | "completed" | "refunded" {
  if (job.checks < job.endsAtCheck) return "processing";
  if (!hasTag(job.words, "fail")) return "completed";
  const { title, category, price } = job;
  if (!job.isRefunded && price > 0) {
    book(account, { title: `استرجاع: ${title}`, category, kind: "refund", amount: price });
  }
  job.isRefunded = true;
  return "refunded";
}
