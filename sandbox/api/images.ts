/*
 * Prices picture requests, starts them as jobs and reports on them. A quote ties a price to the
 * fields it was worked out from, and create accepts the quote's token only with those same fields
 * and before it expires. Orders are kept per account, and their status is worked out from the job
 * whenever a record is built, so no status is stored on the order.
 */
import { randomBytes } from "node:crypto";
import { jobStatus, startJob, type Job } from "../ai/jobs";
import { resultFiles } from "../ai/files";
import { PICTURE_SIZE } from "../ai/picture";
import { checkUploads, issueUploads } from "../ai/uploads";
import { offer } from "../ai/outcomeTags";
import { number, text, type Body } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { perAccount, type Account } from "../state/accounts";

const RIALS_BY_FAMILY: Record<string, number> = { smart: 150, nano: 250, grok: 300, openai: 400 };
/**
 * Added to the family's price, so a negative number is a discount. A variant without an entry adds
 * nothing.
 */
const RIALS_BY_VARIANT: Record<string, number> = {
  nano_banana: -50,
  nano_banana_pro: 350,
  gpt_image_2_low: -150,
  gpt_image_2_high: 600,
};

interface Quote {
  /**
   * The priced fields as JSON, compared again when the order is created.
   */
  request: string;
  price: number;
  expiresAt: number;
}

interface ImageOrder {
  orderId: string;
  taskId: string;
  /** The number from which its picture is drawn. */
  seed: number;
  createdAt: string;
  job: Job;
}

const quotesOf = perAccount(() => new Map<string, Quote>());
/** Newest first. */
const ordersOf = perAccount<ImageOrder[]>(() => []);
/**
 * Shared by all accounts, so task ids and seeds don't repeat between them while the process runs.
 */
let pictures = 0;

export const imageEndpoints: Endpoints = {
  "POST /api/images/quote": ({ account, body }) => {
    const words = text(body.prompt);
    // Either a text or at least one picture is enough.
    if (!words && !number(body.imageCount)) refuse("اكتب المطلوب أو أرفق صورة أولًا.");
    const family = RIALS_BY_FAMILY[text(body.family)] ?? refuse("هذا النموذج غير متاح.");
    // For "nano" with "nano_banana" and two pictures, 250 - 50 + 2 * 25 gives 250 before the offer
    // is made.
    const basePrice = family + (RIALS_BY_VARIANT[text(body.variant)] ?? 0) + number(body.imageCount) * 25;
    const { price, expiresAt } = offer(words, basePrice);
    const quoteToken = `image-${randomBytes(12).toString("hex")}`;
    quotesOf(account).set(quoteToken, { request: requestOf(body), price, expiresAt });
    return done({ quoteToken, price, expiresAt, orderId: text(body.orderId) });
  },

  "POST /api/images/prepare": ({ origin, body }) =>
    done({
      prepareId: `prepare-${randomBytes(9).toString("hex")}`,
      uploads: issueUploads(origin, number(body.imageCount)),
    }),

  "POST /api/images/create": onlyOnce(["orderId"], (call) => {
    const { account, body, origin } = call;
    const quote = quotesOf(account).get(text(body.quoteToken));
    // An unknown token and a changed request get the same refusal, so a price can't be carried
    // over to another prompt or picture count.
    if (!quote || quote.request !== requestOf(body)) refuse("السعر لا يخص هذا الطلب.");
    if (quote.expiresAt < Date.now()) refuse("انتهت صلاحية السعر. اعرض السعر من جديد.");
    const uploads = Array.isArray(body.uploads) ? (body.uploads as Body[]) : [];
    // The picture count was part of the price, so the uploads must agree with it.
    if (uploads.length !== number(body.imageCount)) refuse("عدد الصور لا يطابق الطلب.");
    checkUploads(uploads.map(({ id }) => text(id)));

    // Started before the counter and the list change. If it throws, no order is recorded and no
    // number is used up.
    const job = startJob(call, {
      title: "تصميم صورة",
      category: "ai_image",
      price: quote.price,
      words: text(body.prompt),
      endsAtCheck: 0,
    });
    pictures += 1;
    const createdAt = new Date().toISOString();
    const order = { orderId: text(body.orderId), taskId: `task-${pictures}`, seed: pictures, createdAt, job };
    ordersOf(account).unshift(order);
    return done(orderRecord(account, origin, order));
  }),

  "POST /api/images/check": ({ account, origin, body }) => {
    const order =
      ordersOf(account).find(({ orderId }) => orderId === body.orderId) ?? refuse("لا يوجد طلب بهذا الرقم.");
    // Counted before the record is built, so the status already takes this check into account. The
    // history builds the same records without counting a check.
    order.job.checks += 1;
    return done(orderRecord(account, origin, order));
  },

  "POST /api/images/history": ({ account, origin, body }) =>
    done({
      orders: ordersOf(account)
        .slice(0, number(body.limit) || 30)
        .map((order) => orderRecord(account, origin, order)),
    }),
};

/** The part of a request that its price depends on. */
const requestOf = ({ prompt, family, variant, imageCount }: Body) =>
  JSON.stringify([prompt, family, variant, imageCount]);

function orderRecord(account: Account, origin: string, order: ImageOrder) {
  const { orderId, taskId, seed, createdAt, job } = order;
  const status = jobStatus(account, job);
  // The address is known from the seed at once but is handed out only when the job is completed.
  const url = resultFiles.picture(origin, seed);
  return {
    orderId,
    taskId,
    status,
    price: job.price,
    createdAt,
    images: status === "completed" ? [{ id: "1", url, ...PICTURE_SIZE }] : [],
  };
}
