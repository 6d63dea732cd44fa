import { jobStatus, startJob, type Job } from "../ai/jobs";
import { text } from "../http/body";
import type { Call } from "../http/endpoints";
import { refuse } from "../http/replies";
import { perAccount, type Account } from "../state/accounts";

/** The music points of each account, with which the music studio's orders can be paid. */
export const pointsOf = perAccount(() => ({ balance: 20 }));

const RIALS_PER_POINT = 5;

export interface MusicPrice {
  price: number;
  currency: "YER" | "MPT";
}

/** The price in points if the app allows that and there are enough, else in rials. */
export function musicPrice({ account, body }: Pick<Call, "account" | "body">, rials: number): MusicPrice {
  const points = Math.ceil(rials / RIALS_PER_POINT);
  const byPoints = text(body.paymentMethod) === "auto" && points <= pointsOf(account).balance;
  return byPoints ? { price: points, currency: "MPT" } : { price: rials, currency: "YER" };
}

/** A paid order that the music studio carries out. */
export interface MusicJob extends Job {
  /** The price that was paid in points; 0 if it was paid from the wallet. */
  points: number;
}

type Order = Pick<Job, "title" | "words" | "endsAtCheck"> & MusicPrice;

export function startMusicJob(call: Call, { price, currency, ...order }: Order): MusicJob {
  const points = currency === "MPT" ? price : 0;
  const held = pointsOf(call.account);
  if (points > held.balance) refuse("نقاطك غير كافية.");
  const job = startJob(call, { ...order, category: "ai_music", price: points ? 0 : price });
  held.balance -= points;
  return { ...job, points };
}

/** The order's status. A failed order is refunded when its status is read. */
export function musicJobStatus(account: Account, job: MusicJob): ReturnType<typeof jobStatus> {
  const wasRefunded = job.isRefunded;
  const status = jobStatus(account, job);
  if (job.isRefunded && !wasRefunded) pointsOf(account).balance += job.points;
  return status;
}
